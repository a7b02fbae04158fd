// The forge: an artifact amid the six relics that make it, or that carry it to its next level.
#include <algorithm>

#include "app/bubble.h"
#include "base/game_text.h"
#include "base/level_text.h"
#include "common/cells/item_tip.h"
#include "common/cells/tip_parts.h"
#include "common/hub/hub.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/item_card.h"
#include "engine/theme.h"
#include "hero/gear/pieces.h"
#include "hero/gear/rules.h"
#include "hero/gear/screens.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/popups.h"
#include "protocol/artifact.h"
#include "tables/artifact.h"
#include "tables/bag/ids.h"

namespace {

constexpr size_t kRelicPlaces = 6;
constexpr int32_t kRelicBagPage = 2;

struct RelicPlace {
    Widget* place;
    ItemNode* cell;
    Label *state, *fragments;
    Node* badge;
    Image* icon;
    void bind(Binder& b) {
        b.self(place)("cell", cell)("state", state)("badge", badge)("icon_sp", icon)("txt_sp", fragments);
    }

    void show(int32_t relic, RelicOffer offer) {
        cell->updateView({.mCfgID = relic, .mKind = POL_RELI});
        cell->showMengBan(offer.state != RSTATE_EQUIPED);
        state->set_style(offer.state == RSTATE_EQUIP ? "good" : "bad");
        state->set_outline(3, theme_color("black"));
        state->set_text(offer.state == RSTATE_EQUIP     ? get_game_text(1146, "可装备")
                        : offer.state == RSTATE_COMPOSE ? get_game_text(1147, "可合成")
                                                        : "");
        badge->set_visible(offer.fragments > 0);
        icon->set_picture(getItemIconByCfgID(ARTIFACT_SP));
        fragments->set_text(std::to_string(offer.fragments));
    }
};

struct ArtifactLayout {
    static constexpr auto kLayout = "gear/ArtifactUI";
    Label *title, *name, *story, *fragments, *skill_title, *skill_text;
    ItemNode* cell;
    Image *frame, *fragment_icon;
    RichText* limit;
    std::array<RelicPlace, kRelicPlaces> relics;
    std::array<TipBaseProp, 6> attributes;
    Node* skill;
    SkillIcon* skill_icon;
    Button *note, *bag, *confirm;
    void bind(Binder& b) {
        b("txt_title", title)("txt_artifact", name)("txt_story", story)("artifact", cell)("level_frame", frame);
        b("fragments/txt_count", fragments)("fragments/icon_count", fragment_icon)("txt_limit", limit);
        b("relic_{n}", relics)("attribute_{n}", attributes)("skill", skill)("skill_icon", skill_icon);
        b("txt_skill", skill_title)("txt_effect", skill_text)("btn_note", note)("btn_bag", bag)("btn_ok", confirm);
    }
};

/// One that the player owns, or one of the tables that is still to be made.
bool is_known_artifact(const ItemDT& artifact) {
    if (artifact.mDbID == 0) return get_artifact_of(artifact.mCfgID, artifact.mArtiLv) != nullptr;
    const QvBagArtifact* own = get_battle_bag().get_equip_artifact(artifact.mDbID);
    return own && own->get_item_cfg();
}

struct ComposedFor {
    int64_t hero = 0;
    int32_t level_before = 0;  // of one that is being strengthened
};

class ArtifactUI : public QVBaseUI {
public:
    ArtifactUI(const ItemDT& artifact, int64_t hero) : hero_(hero), ui_(load<ArtifactLayout>()) {
        for (size_t i = 0; i < kRelicPlaces; ++i) {
            ui_.relics[i].cell->getTouchNode().set_touch_enabled(false);
            ui_.relics[i].place->on_click([this, i] { onClickNode(i); });
        }
        add_base_tip2(ui_.fragment_icon, ARTIFACT_SP);
        ui_.note->on_click([this] { openArtifactNote(get_artifact_skill(row()), shown_.mArtiLv); });
        ui_.bag->on_click([] { get_main_ctrl().open_window(SID_ITEM_BAG, kRelicBagPage); });
        ui_.confirm->on_click([this] { onOK(); });
        listen(ARTIFACT_UPDATE, [this](const ItemDT& now) { updateView(now); });
        for (const auto* change : {&RELIC_POS_UPDATE, &BAG_UPDATE})
            listen(*change, [this] { updateView(shown_.shown()); });
        listen(EVN_REF_ARTIF, [this] {
            changed_ = true;
            updateView(shown_.shown());
        });
        updateView(artifact);
    }

    void inlay(int32_t relic, int32_t place) {
        if (composing()) return;
        asking_.send(JexArtifactOPTSend{eMSG_INLAY_ARTIFACT, shown_.mCfgID, shown_.mDbID, {{relic, 1, place}}});
    }

    void onExit() override {
        if (!changed_ || !find_battle_bag()) return;  // none while the session ends
        events().raise(REF_HERO_PROP);
        send_ref_battle_team_event(TEAM_TYPE_HERO);
    }

private:
    bool composing() const { return shown_.mDbID == 0; }
    const ArtifactCsv& row() const { return *shown_.get_item_cfg(); }
    const ArtifactCsv* get_next_artifact() const { return get_artifact_of(shown_.mCfgID, shown_.mArtiLv + 1); }
    RelicOffer state_of(size_t place) const { return get_relic_slot_state(shown_, place, composing()); }
    size_t places() const { return std::min(shown_.mRelics.size(), kRelicPlaces); }

    bool complete() const {
        for (size_t i = 0; i < places(); ++i) {
            if (shown_.mRelics[i].mCfgID != 0 && state_of(i).state != RSTATE_EQUIPED) return false;
        }
        return true;
    }

    /// Its wearer, if its next level would be too much for him.
    const QvBagHERO* outgrown_wearer() const {
        const QvBagHERO* wearer = get_battle_bag().get_bag_hero(shown_.mHeroId);
        const ArtifactCsv* next = get_next_artifact();
        return wearer && next && !next->is_artifact_enable(wearer->mColor, wearer->get_hero_UseLv()) ? wearer : nullptr;
    }

    std::string limit_words() const {
        return "神器强化后需英雄{0xff0000" + get_next_artifact()->get_limit_desc() + "}方可装备";
    }

    void updateView(ItemDT artifact) {
        if (!is_known_artifact(artifact)) return onClose();
        const QvBagArtifact* own = artifact.mDbID ? get_battle_bag().get_equip_artifact(artifact.mDbID) : nullptr;
        shown_ = own ? *own : QvBagArtifact(0, artifact.mCfgID, artifact.mArtiLv);
        ui_.title->set_text(composing() ? get_game_text(1144, "神器打造") : get_game_text(1148, "神器强化"));
        ui_.confirm->set_title(composing() ? get_game_text(1145, "打造") : get_game_text(1639, "强化"));
        const std::string level = shown_.mArtiLv > 0 ? "  " + level_text(shown_.mArtiLv) : "";
        show_item_name(*ui_.name, row().get_item_name() + level, row().mItemColor);
        ui_.story->set_text(row().get_item_desc());
        ui_.cell->updateView(shown_.shown());
        ui_.frame->set_picture("artifact/0" + std::to_string(std::max(shown_.mArtiLv, 1)) + "SQ_lv.png");
        make_rich_text(*ui_.limit, outgrown_wearer() ? limit_words() : "", theme_text("name"));
        updateRelics();
        updateAttrPanel();
        show_skill();
    }

    void updateRelics() {
        for (size_t i = 0; i < kRelicPlaces; ++i) {
            const bool used = i < places() && shown_.mRelics[i].mCfgID != 0;
            ui_.relics[i].place->set_visible(used);
            if (used) ui_.relics[i].show(shown_.mRelics[i].mCfgID, state_of(i));
        }
        ui_.confirm->set_visible(get_next_artifact() && (composing() || complete()));
        ui_.confirm->set_grey(!complete());
        ui_.fragments->set_text(std::to_string(get_battle_bag().get_my_unique_item(ARTIFACT_SP)));
    }

    void updateAttrPanel() {
        const QvBagArtifact first(0, shown_.mCfgID, 1);  // what one that isn't made yet will be
        const auto lines = tip_attributes(shown_properties((shown_.mArtiLv == 0 ? first : shown_).mAtrSQ));
        for (size_t i = 0; i < ui_.attributes.size(); ++i) {
            ui_.attributes[i].name->parent()->set_visible(i < lines.size());
            if (i < lines.size()) ui_.attributes[i].updateView(lines[i]);
        }
    }

    /// The skill that it will have when it is made; from then on, what its next level brings.
    void show_skill() {
        const int32_t skill = get_artifact_skill(row());
        const SkillCsv* now = shown_.mArtiLv > 0 ? get_skill_cfg_data(skill, shown_.mArtiLv) : nullptr;
        const SkillCsv* next = get_skill_cfg_data2(skill, now ? now->mSkillLv + 1 : 1);
        ui_.skill->set_visible(next != nullptr);
        if (!next) return;
        ui_.skill_icon->updateView(SKI_SHOW6, {.mId = skill, .mLv = next->mSkillLv, .mState = SKILL_NORMAL});
        ui_.skill_title->set_text(now ? format_game_text(1149, "升至%d级激活", {next->mUnitLv})
                                      : next->get_skill_name());
        ui_.skill_text->set_text(next->get_skill_desc());
    }

    void onClickNode(size_t place) {
        const ItemDT relic{
            .mCfgID = shown_.mRelics[place].mCfgID, .mCount = shown_.mRelics[place].mCount, .mKind = POL_RELI};
        const RelicState state = state_of(place).state;
        if (state == RSTATE_EQUIPED) return static_cast<void>(openItemBaseTip(relic, *ui_.relics[place].place));
        openItemDetailsView({.thing = relic,
                             .view = state == RSTATE_EQUIP ? VTYPE_INLAY : VTYPE_COM,
                             .relic_place = static_cast<int32_t>(place)});
    }

    void onOK() {
        if (!complete()) return show_tips_pop(1640, "镶嵌遗物不足！");
        if (composing()) return compose();
        const QvBagHERO* wearer = outgrown_wearer();
        if (wearer) {
            show_limit_msgbox(*wearer);
        } else {
            on_strength_artifact();
        }
    }

    void compose() {
        JexArtifactOPTSend ask{eMSG_COMPOSE_ARTIFACT, shown_.mCfgID};
        for (size_t i = 0; i < places(); ++i) {
            const QvBagArtifact::Slot& part = shown_.mRelics[i];
            if (part.mCfgID != 0)
                ask.mRelics.push_back({part.mCfgID, static_cast<int32_t>(part.mCount), static_cast<int32_t>(i)});
        }
        if (asking_.send(ask)) session().get<ComposedFor>().hero = hero_;
    }

    void show_limit_msgbox(const QvBagHERO& wearer) {
        const auto go_on = [window = Weak(this)] {
            if (window) window->on_strength_artifact();
        };
        const std::string level = level_text(wearer.get_hero_UseLv());
        popups().openTipBox(
            {.text = limit_words() + "\n\n{0xff0000继续强化}时神器将被卸下\n\n当前英雄等级：{0x7cc3f2" + level + "}",
             .buttons = {{.name = "继续强化", .on_click = go_on}, {.name = "暂时放弃"}},
             .locked = true});
    }

    void on_strength_artifact() {
        if (asking_.send(JexArtifactOPTSend{eMSG_UP_ARTIFACT, shown_.mCfgID, shown_.mDbID}))
            session().get<ComposedFor>().level_before = shown_.mArtiLv;
    }

    const int64_t hero_;
    QvBagArtifact shown_;
    bool changed_ = false;
    ArtifactLayout ui_;
    RequestButton asking_{{ui_.confirm}};
};

ViewSlot<ArtifactUI>& artifact_window() { return session().get<ViewSlot<ArtifactUI>>(); }

}  // namespace

void openArtifactUI(const ItemDT& artifact, int64_t hero) {
    if (!is_known_artifact(artifact)) return;
    artifact_window().open(Layer::Main, [&] { return make_node<ArtifactUI>(artifact, hero); }, {.hide_before = true});
}

void inlay_shown_artifact(int32_t relic, int32_t place) {
    if (ArtifactUI* window = artifact_window().get()) window->inlay(relic, place);
}

int32_t take_level_before() { return std::exchange(session().get<ComposedFor>().level_before, 0); }
int64_t take_hero_of_composed() { return std::exchange(session().get<ComposedFor>().hero, 0); }
