#include "common/hub/looks.h"

#include <map>

#include "common/hub/game_world.h"
#include "common/hub/tab_scene.h"
#include "engine/layout_file.h"
#include "net/packet_mgr.h"

namespace {

/// Where he was when he made a change, by the id of its request.
struct Changes {
    std::map<int, std::set<std::string>> made_in;
};

/// A window that many features share belongs to the page that it shows.
void add_features_of(Node& node, std::set<std::string>& features) {
    if (!node.visible()) return;
    if (auto* view = dynamic_cast<BaseView*>(&node)) {
        const std::string feature = feature_of(layout_around(view->layout()));
        if (feature != "common") return void(features.insert(feature));
    }
    for (const auto& child : node.children()) add_features_of(*child, features);
}

}  // namespace

std::string feature_of(std::string_view file) {
    // The largest have layouts in several folders.
    static const std::map<std::string_view, std::string_view> kParts{
        {"altar", "hero"}, {"events", "activity"},     {"gear", "hero"},    {"placement", "battle"},
        {"qvui", "login"}, {"tdbat", "tower_defence"}, {"welfare", "gifts"}};
    for (const std::string_view root : {"src/", "layouts/"}) {
        if (const size_t found = file.rfind(root); found != file.npos) file.remove_prefix(found + root.size());
    }
    const std::string_view folder = file.substr(0, file.find('/'));
    const auto part = kParts.find(folder);
    return std::string(part == kParts.end() ? folder : part->second);
}

std::set<std::string> seen_features() {
    std::set<std::string> features;
    for (BaseView* window : windows_over_hall()) add_features_of(*window, features);
    const GameWorld* hall = get_battle_world();
    if (!features.empty() || !hall) return features;
    for (const auto& child : hall->children()) {
        if (dynamic_cast<TabScene*>(child.get())) add_features_of(*child, features);
    }
    return features;
}

std::set<std::string> doubted_features() {
    std::set<std::string> features{"profile", "bag", "hall"};  // who he is, what he owns, and who fights for him
    for (const auto& [request, made_in] : session().get<Changes>().made_in) {
        if (get_packet_mgr().is_in_doubt(request)) features.insert(made_in.begin(), made_in.end());
    }
    return features;
}

void remember_change(int request) { session().get<Changes>().made_in[request] = seen_features(); }
