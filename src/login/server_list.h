#pragma once

#include <functional>

#include "app/view.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "login/server_groups.h"
#include "login/server_pages.h"

struct GroupRow {
    static constexpr auto kTemplate = "titleItem";
    Widget* row;
    Image* ground;
    Label* title;
    void bind(Binder& b) { b("bkgTitle", ground)("txtTitle", title).self(row); }
    void show(const ServerGroup& group, bool chosen);
};

struct ServerRow {
    static constexpr auto kTemplate = "svrItem";
    Widget* row;
    Image *state, *icon;
    Label *name, *state_name, *level, *nick;
    void bind(Binder& b) {
        b("staSvr", state)("MyIcn", icon)("NmSvr", name)("staName", state_name)("MyLvl", level)("MyNick", nick)
            .self(row);
    }
    void show(int32_t id, const ServerItem* server);
};

struct ServerListLayout {
    static constexpr auto kLayout = "logins/QvLgnSvr";
    Node* bkg1;
    List *titleLst, *svrList;
    Button* close;
    void bind(Binder& b) {
        b("bkg1", bkg1)("titleLst", titleLst)("svrList", svrList)("btn_close", close);
        b.row<GroupRow>().row<ServerRow>();
    }
};

/// All servers to choose from. Before the game a choice is the server that Enter leads to; inside the game it is asked
/// about, and leads back through the login to that server.
class QvLgnChange : public BaseTip {
public:
    enum class For { Login, Switch };
    explicit QvLgnChange(For what, std::function<void()> chosen = {});

    void onClose() override;

private:
    void list_is_late();
    void requre_page_servers(int page);
    void on_php_servers(int number, const ServerPage& page);
    void show_response_msg(const std::string& reason);

    void refresh();
    void show_groups();
    void on_click_title_item(const ServerGroup& group);
    void update_content_listview();
    void on_click_content_item(const ServerItem& server);
    void apply_select_server_infor(const ServerItem& server);

    ServerListLayout ui_;
    For what_;
    std::function<void()> chosen_;
    ServerGroups groups_;
    const ServerGroup* selected_ = nullptr;
};

/// Out of the game: `GetMyGMSvr().change_server` leads here.
void open_server_switch();
