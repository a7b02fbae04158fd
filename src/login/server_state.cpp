#include "login/server_state.h"

#include "base/game_text.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "net/login_inf.h"

bool is_sta_open() {
    const QvLoginInf& login = get_qvlogin_inf();
    return login.mAccWhite == 1 || !is_server_maintain(login.mLastSvrSt);
}

bool is_login_locked(int32_t state) {
    if (state == SERVER_REHEARSAL && get_qvlogin_inf().mAccWhite == 1) return false;
    return is_server_maintain(state);
}

ServerLook get_server_staInf(int32_t state) {
    switch (state) {
        case SERVER_HOT: return {"login/huobao.png", theme_color("#ff6a55"), get_game_text(1027, "火爆")};
        case SERVER_FULL: return {"login/baoman.png", theme_color("#ff6a55"), get_game_text(1028, "爆满")};
        case SERVER_NEW: return {"login/liuchang.png", theme_color("#6fe36a"), get_game_text(1026, "最新")};
        default: return {"login/weihu.png", theme_color("#a8a4b8"), get_game_text(1025, "维护")};
    }
}

void show_server_state(int32_t state, Image& sign, Label& word) {
    const ServerLook look = get_server_staInf(state);
    sign.set_picture(look.mStaImg);
    word.set_text(look.mStaTxt);
    word.set_color(look.mStaClr);
}

ServerItem safe_server_item(const Json& entry) {
    const auto number = [&](const char* key) { return static_cast<int32_t>(entry[key].integer()); };
    return {.wholeid = number("wholeid"),
            .wholename = entry["wholename"].as_text(),
            .wholestat = number("wholestat"),
            .mSvrHot = number("hot"),
            .mOpenTime = entry["open_time"].integer()};
}

void choose_server(const ServerItem& server) {
    QvLoginInf& login = get_qvlogin_inf();
    login.mLastSvrID = server.wholeid;
    login.mLastSvrNm = server.wholename;
    login.mLastSvrSt = server.wholestat;
}
