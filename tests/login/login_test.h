#pragma once

#include <gtest/gtest.h>

#include "app/client.h"
#include "app/root_node.h"
#include "app/screen_saver.h"
#include "common/hub/game_world.h"
#include "common/popups/windows.h"
#include "device/http.h"
#include "login/entry.h"
#include "standin/server.h"
#include "standin/web.h"
#include "tests/app/shown_popups.h"
#include "tests/device/device_test.h"

/// Stands where the hall would be.
struct EmptyWorld : GameWorld {
    void init_world_from_server() override { remove_qvui_login(); }
};

/// What the web service says of an account, with these fields more.
inline std::string account_reply(const std::string& fields, const std::string& message = "") {
    return R"({"retCode": 1, "limitMsg": ")" + message +
           R"(", "data": {"data": {"UserId": 7, "AuthToken": "t", "LoginIp": "127.0.0.1", "LoginPort": 1, )" + fields +
           "}}}";
}

/// The whole client on a fresh device, with servers to play against inside the program. Time passes while somebody
/// waits for something, and fingers touch what can be seen.
struct LoginTest : testing::Test {
    TestStorage storage;
    const std::filesystem::path files = storage.folder / "files";
    StandIn servers;
    WebService web{servers.account};
    ShownPopups* shown = nullptr;  // this session's boxes
    int sessions = 0;
    double patience = 30;    // seconds
    bool downloads = false;  // they work beside us, and nobody is impatient with them
    StageOptions window{.width = 108, .height = 192};
    std::unique_ptr<Client> client;

    LoginTest() {
        resource_files().add_folder(files, true);
        write_file(files / "pictures/pictures.csv", "");  // none: decoding them would take most of the time
        configure();
    }
    ~LoginTest() override {
        client.reset();
        resource_files().remove_folder(files);
    }

    void configure(const std::string& more = "") { write_file(files / "dororu.csv", web.base_config() + more); }

    /// Also once more, as after the app was killed.
    void start() {
        client.reset();
        client = std::make_unique<Client>(window, [this] {
            ++sessions;
            servers.plug_in();
            begin_session();
        });
    }
    virtual void begin_session() {
        add_common_windows();
        shown = &ShownPopups::plug_in();
        set_game_world([] { return Owned<GameWorld>(make_node<EmptyWorld>().release()); });
        add_login();
        open_login();
        add_screen_saver();
    }

    bool wait_for(const std::function<bool()>& holds, double seconds = 0) const {
        for (int i = 0; i < (seconds > 0 ? seconds : patience) * 60 && !holds(); ++i) {
            let_work_until([] { return http_requests_under_way() == 0; });  // time stands still for the web service
            if (downloads) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            client->stage().step(1.0 / 60);
        }
        return holds();
    }
    void pass(double seconds) const {
        wait_for([] { return false; }, seconds);
    }
    bool wait_for_box(std::string_view words) const {
        return wait_for([&] { return !shown->boxes.empty() && shown->boxes.back().text.find(words) != words.npos; });
    }

    Node* find(std::string_view name) const {
        Node* node = client->stage().root().find(name);
        return node && node->shown() ? node : nullptr;
    }
    /// Waits until the widget is there, then touches its middle.
    bool tap(std::string_view name) const {
        pass(0.3);  // long after the touch before
        if (!wait_for([&] { return find(name); })) return false;
        const Node& widget = *find(name);
        const Vec2 middle = widget.to_world({widget.size().w / 2, widget.size().h / 2});
        client->stage().finger_down(0, middle);
        client->stage().finger_up(0, middle);
        client->stage().step(1.0 / 60);
        return true;
    }
    /// The player reads the box and presses its first or second button.
    void press(size_t button = 0) const {
        const auto pressed = shown->boxes.back().buttons.at(button).on_click;
        shown->boxes.clear();
        if (pressed) pressed();
    }

    bool in_game() const {
        return wait_for([&] { return get_battle_world() && !find("entryLogin"); });
    }
    std::string text(std::string_view name) const {
        const auto* label = dynamic_cast<const Label*>(client->stage().root().find(name));
        return label ? label->text() : "";
    }
};
