// Plays the client without a screen and saves a picture of every screen it gets to, with a page that shows them all.

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "app/client.h"
#include "app/root_node.h"
#include "base/clock.h"
#include "base/files.h"
#include "device/http.h"
#include "device/mailbox.h"
#include "device/storage.h"
#include "engine/picture.h"
#include "game.h"
#include "standin/server.h"
#include "standin/web.h"
#include "tables/load_steps.h"
#include "tour.h"

namespace fs = std::filesystem;

namespace {

constexpr Layer kLayers[] = {Layer::Main, Layer::Top, Layer::Tip, Layer::Anim, Layer::Bubble, Layer::Message};

/// What hangs in the layers now.
std::vector<Weak<Node>> open_views() {
    std::vector<Weak<Node>> views;
    for (const Layer layer : kLayers) {
        for (const auto& view : get_dororu_scene()->layer(layer).children()) views.emplace_back(view.get());
    }
    return views;
}

void close_all_but(const std::vector<Weak<Node>>& before) {
    for (const Weak<Node>& view : open_views()) {
        const auto is_it = [&](const Weak<Node>& known) { return known.get() == view.get(); };
        if (view && std::ranges::none_of(before, is_it)) view->remove();
    }
}

/// The pictures so far, and the page that shows them.
struct Album {
    fs::path folder;
    std::string size;  // of the screen that is being walked through
    std::string page;
} album;

constexpr std::string_view kHead = R"(<!doctype html><meta charset="utf-8"><title>Tour</title>
<style>
body { display: flex; flex-wrap: wrap; gap: 16px; background: #17112a; color: #fff3d8; font: 16px sans-serif }
h2 { width: 100%; margin: 0 } figure { margin: 0; text-align: center } img { width: 270px }
</style>
)";

void see(const Tour::Visit& visit) {
    const auto before = open_views();
    visit.open();
    stage().step(visit.seconds);
    if (await_pictures()) stage().step(0.3);
    take_picture(visit.name);
    close_all_but(before);
}

bool walk(StandIn& servers, const std::string& size) {
    StageOptions window{.title = "tour"};
    if (std::sscanf(size.c_str(), "%dx%d", &window.width, &window.height) != 2) return false;
    album.size = size;
    album.page += "<h2>" + size + "</h2>\n";
    const Client client(window, [&] {
        servers.plug_in();
        begin_game();
    });
    if (!tour.enter) {
        load_all_tables();
    } else if (!tour.enter()) {
        take_picture("stuck");
        return false;
    }
    const char* only = std::getenv("ONLY");  // a piece of the names that somebody wants to see again
    for (const auto& visit : tour.visits) {
        if (!only || visit.name.find(only) != std::string::npos) see(visit);
    }
    return true;
}

}  // namespace

bool await_pictures() {
    if (pictures_ready()) return false;
    while (!pictures_ready()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        stage().step(0);
    }
    return true;
}

void take_picture(const std::string& name) {
    const std::string file = album.size + "/" + name + ".png";
    fs::create_directories((album.folder / file).parent_path());
    stage().draw();
    stage().save_picture(album.folder / file);
    album.page += "<figure><img src=\"" + file + "\"><figcaption>" + name + "</figcaption></figure>\n";
}

bool wait_until(const std::function<bool()>& holds, double seconds) {
    for (const double end = game_clock().steady() + seconds; !holds();) {
        if (game_clock().steady() > end) return false;
        while (http_requests_under_way() > 0) {  // time stands still for the web service
            poll_device();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        stage().step(1.0 / 60);
    }
    return true;
}

bool tap(std::string_view name) {
    const Node* widget = stage().root().find(name);
    if (!widget || !widget->shown()) return false;
    const Vec2 middle = widget->to_world({widget->size().w / 2, widget->size().h / 2});
    stage().finger_down(0, middle);
    stage().step(0.1);
    stage().finger_up(0, middle);
    stage().step(0.1);
    return true;
}

int main(int count, char** arguments) {
    if (count < 2) {
        std::fputs("tour FOLDER [WIDTHxHEIGHT …]\n", stderr);
        return 2;
    }
    StandIn servers;
    const WebService web(servers.account);
    const fs::path desk = fs::temp_directory_path() / ("castle-tour-" + std::to_string(getpid()));
    write_file(desk / "content/dororu.csv", web.base_config());
    setenv("CASTLE_CONTENT", (desk / "content").c_str(), 1);
    set_storage_folder(desk / "storage");

    album.folder = arguments[1];
    std::ranges::sort(tour.visits, {}, &Tour::Visit::name);
    std::vector<std::string> sizes(arguments + 2, arguments + count);
    if (sizes.empty()) sizes = {"540x960"};
    const bool all = std::ranges::all_of(sizes, [&](const std::string& size) { return walk(servers, size); });

    write_file(album.folder / "index.html", std::string(kHead) + album.page);
    fs::remove_all(desk);
    std::printf("%s%s\n", (album.folder / "index.html").c_str(), all ? "" : ": the tour ended early");
    return all ? 0 : 1;
}
