#include "engine/rig.h"

#include <algorithm>
#include <map>

#include "base/files.h"
#include "base/json.h"
#include "base/log.h"
#include "base/owner.h"
#include "base/text.h"
#include "engine/ease.h"

namespace {

/// Whether a text is like a pattern, in which "*" stands for any letters.
bool is_like(std::string_view text, std::string_view pattern) {
    if (pattern.empty()) return text.empty();
    if (pattern.front() != '*') {
        return !text.empty() && text.front() == pattern.front() && is_like(text.substr(1), pattern.substr(1));
    }
    while (pattern.starts_with('*')) pattern.remove_prefix(1);
    for (size_t i = 0; i <= text.size(); ++i) {
        if (is_like(text.substr(i), pattern)) return true;
    }
    return false;
}

constexpr std::pair<std::string_view, Rig::Channel> kChannels[] = {
    {"at", Rig::Channel::At},           {"turn", Rig::Channel::Turn},     {"scale", Rig::Channel::Scale},
    {"opacity", Rig::Channel::Opacity}, {"colour", Rig::Channel::Colour}, {"picture", Rig::Channel::Picture}};
constexpr std::pair<std::string_view, double (*)(double)> kEases[] = {
    {"linear", ease::linear},     {"in", ease::in},         {"out", ease::out},
    {"both", ease::both},         {"back", ease::back_out}, {"elastic", ease::elastic_out},
    {"bounce", ease::bounce_out}, {"hold", ease::hold}};

class RigReader {
public:
    explicit RigReader(std::string_view file) : file_(file) {}

    std::shared_ptr<const Rig> read(const Json& json) {
        for (const Json& part : json["parts"].list()) rig_.parts.push_back(read_part(part));
        for (const auto& [names, animation] : json["animations"].fields()) {
            rig_.animations.push_back(read_animation(names, animation));
        }
        return std::make_shared<const Rig>(std::move(rig_));
    }

private:
    void complain(std::string_view about, std::string_view reason) const {
        log_line("read_rig", {{"File", file_}, {"About", about}}, reason);
    }

    static float real(const Json& json, float fallback = 0) { return static_cast<float>(json.number(fallback)); }

    /// One number for both, or a pair.
    static Vec2 pair(const Json& json, Vec2 fallback) {
        if (json.is_number()) return {real(json), real(json)};
        return json.is_list() ? Vec2{real(json[0]), real(json[1])} : fallback;
    }

    static Color colour(const Json& json) {
        const std::string& text = json.text();  // "#rrggbb"
        return text.size() == 7 ? Color::hex(static_cast<uint32_t>(std::strtoul(text.c_str() + 1, nullptr, 16)))
                                : Color{};
    }

    int picture(const Json& json) {
        if (json.text().empty()) return -1;
        const auto found = std::ranges::find(rig_.pictures, json.text());
        if (found == rig_.pictures.end()) rig_.pictures.push_back(json.text());
        return static_cast<int>(std::ranges::find(rig_.pictures, json.text()) - rig_.pictures.begin());
    }

    int part_named(std::string_view name) const {
        const auto found = std::ranges::find(rig_.parts, name, &Rig::Part::name);
        return found == rig_.parts.end() ? -1 : static_cast<int>(found - rig_.parts.begin());
    }

    Rig::Part read_part(const Json& json) {
        Rig::Part part;
        part.name = json["name"].text();
        if (json.has("in") && (part.in = part_named(json["in"].text())) < 0)
            complain(part.name, "hangsInNothingBefore");
        part.at = pair(json["at"], part.at);
        part.scale = pair(json["scale"], part.scale);
        part.pivot = pair(json["pivot"], part.pivot);
        const Vec2 size = pair(json["size"], {});
        part.size = {size.x, size.y};
        part.turn = real(json["turn"]);
        part.opacity = real(json["opacity"], 1);
        part.colour = colour(json["colour"]);
        part.glow = json["glow"].flag();
        part.picture = picture(json["picture"]);
        if (json.has("particles")) {
            part.particles = read_particles(json["particles"]);
            part.picture = picture(json["particles"]["picture"]);
        }
        return part;
    }

    static ParticleKind read_particles(const Json& json) {
        ParticleKind kind;
        const auto range = [&](std::string_view name, ParticleKind::Range& value) {
            const Vec2 read = pair(json[name], {value.from, value.to});
            value = {read.x, read.y};
        };
        kind.glow = json["glow"].flag();
        kind.rate = real(json["rate"], kind.rate);
        kind.burst = static_cast<int>(std::clamp<int64_t>(json["burst"].integer(), 0, 1000));
        kind.most = static_cast<int>(std::clamp<int64_t>(json["most"].integer(kind.most), 0, 1000));
        range("life", kind.life);
        range("way", kind.way);
        range("speed", kind.speed);
        range("spin", kind.spin);
        range("scale", kind.scale);
        range("opacity", kind.opacity);
        kind.area = pair(json["area"], kind.area);
        kind.pull = pair(json["pull"], kind.pull);
        if (json.has("colours")) kind.colours.clear();
        for (const Json& one : json["colours"].list()) kind.colours.push_back(colour(one));
        return kind;
    }

    Rig::Animation read_animation(const std::string& names, const Json& json) {
        Rig::Animation animation{.names = names, .length = std::clamp(real(json["length"]), 0.f, 600.f)};
        for (const auto& [name, channels] : json["parts"].fields()) {
            const int part = part_named(name);
            if (part < 0) {
                complain(name, "noSuchPart");
                continue;
            }
            for (const auto& [channel, keys] : channels.fields()) read_move(animation, part, channel, keys);
        }
        for (const auto& [name, time] : json["cues"].fields()) {
            animation.cues.push_back({real(time), name});
            animation.length = std::max(animation.length, real(time));
        }
        std::ranges::stable_sort(animation.cues, {}, &Rig::Cue::time);
        return animation;
    }

    void read_move(Rig::Animation& animation, int part, const std::string& channel, const Json& keys) {
        const auto* known =
            std::ranges::find(kChannels, std::string_view(channel), &std::pair<std::string_view, Rig::Channel>::first);
        if (known == std::end(kChannels)) return complain(channel, "noSuchChannel");
        Rig::Move move{static_cast<size_t>(part), known->second, {}};
        for (const Json& key : keys.list()) move.keys.push_back(read_key(known->second, key));
        std::ranges::stable_sort(move.keys, {}, &Rig::Key::time);
        if (move.keys.empty()) return;
        animation.length = std::max(animation.length, move.keys.back().time);
        animation.moves.push_back(std::move(move));
    }

    Rig::Key read_key(Rig::Channel channel, const Json& json) {
        Rig::Key key{.time = std::clamp(real(json[0]), 0.f, 600.f), .ease = ease::linear};
        key.value = {real(json[1]), json[2].is_number() ? real(json[2]) : real(json[1])};
        if (channel == Rig::Channel::At && !json[2].is_number()) key.value.y = 0;
        if (channel == Rig::Channel::Colour) key.colour = colour(json[1]);
        if (channel == Rig::Channel::Picture) key.value.x = static_cast<float>(picture(json[1]));
        const std::string& last = json.list().empty() ? json.text() : json.list().back().text();
        for (const auto& [name, ease] : kEases) {
            if (last == name) key.ease = ease;
        }
        return key;
    }

    std::string_view file_;
    Rig rig_;
};

/// Which file stands behind which name, and the files read so far.
class RigShelf {
public:
    std::shared_ptr<const Rig> find(const std::string& name) {
        const auto [known, fresh] = by_name_.emplace(name, nullptr);
        if (!fresh) return known->second;
        const auto& pairs = names_.list();
        const auto pair = std::ranges::find_if(pairs, [&](const Json& one) { return is_like(name, one[0].text()); });
        known->second = file(pair != pairs.end() ? (*pair)[1].text() : name);
        if (!known->second) log_line("NtfCreateAtlasOf", {{"lostAtlas", name}});
        return known->second;
    }

private:
    std::shared_ptr<const Rig> file(const std::string& name) {
        const auto [known, fresh] = by_file_.emplace(name, nullptr);
        if (!fresh) return known->second;
        const std::string text = resource_files().read("animations/" + name + ".json");
        return known->second = text.empty() ? nullptr : read_rig(text, name);
    }

    Json names_ = Json::parse(resource_files().read("animations/names.json")).value_or(Json());
    std::map<std::string, std::shared_ptr<const Rig>> by_name_, by_file_;
};

}  // namespace

const Rig::Animation* Rig::find(std::string_view name) const {
    for (const Animation& animation : animations) {
        for (const std::string_view one : string_split(animation.names, '|')) {
            if (is_like(name, one)) return &animation;
        }
    }
    return nullptr;
}

std::shared_ptr<const Rig> find_rig(const std::string& name) { return app().get<RigShelf>().find(name); }
void reload_rigs() { app().drop<RigShelf>(); }

std::shared_ptr<const Rig> read_rig(std::string_view text, std::string_view file) {
    const auto json = Json::parse(text);
    if (!json) log_line("read_rig", {{"File", file}}, "noJson");
    return json ? RigReader(file).read(*json) : nullptr;
}
