#include "hero/details/level_page.h"

#include "app/bubble.h"
#include "base/numbers.h"
#include "common/cells/hero_cell.h"
#include "common/cells/skill_icon.h"
#include "common/guide/guide.h"
#include "common/hub/hub.h"
#include "common/kit/kit_parts.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/message_box.h"
#include "engine/theme.h"
#include "hero/details.h"
#include "hero/details/attribute_panel.h"
#include "hero/details/climb.h"
#include "hero/details/level_rules.h"
#include "hero/events.h"
#include "hero/skill_note.h"
#include "net/login_inf.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "tables/can_afford.h"
#include "tables/constant.h"
#include "tables/game_text.h"
#include "tables/hero/ids.h"
#include "tables/temple/ids.h"
#include "tables/unit.h"

namespace {

struct SkillPlace {
    Widget* place;
    SkillIcon* icon;
    Label* name;
    Node* against_players;
    void bind(Binder& b) { b.self(place)("skill", icon)("name", name)("pvp", against_players); }
};

struct CostPlace {
    Widget* place;
    HaveNeed count;
    void bind(Binder& b) { b.self(place)("", count); }
};

struct LevelPageLayout {
    static constexpr auto kLayout = "hero/RoleInfo";
    Label *level, *level_caption, *life, *attack, *armour, *message, *quote;
    std::array<SkillPlace, 4> skills;
    std::array<CostPlace, 3> costs;
    Node *cost_row, *link;
    HeroNode *self, *partner;
    Widget* partner_place;
    Button *raise, *skip, *go_on, *all_attributes;
    void bind(Binder& b) {
        b("iconLv/caption", level_caption);
        b("iconLv/num", level)("iconHp/num", life)("iconAtk/num", attack)("iconDv/num", armour);
        b("skill_{n}", skills)("iconGold", costs[0])("iconJh", costs[1])("iconfc", costs[2])("LvUp", cost_row);
        b("Panel_link", link)("Image_54/Panel_55", self)("Image_54_0", partner_place)("Image_54_0/Panel_55", partner);
        b("btnLevelUp", raise)("btnSkip", skip)("btnMaxGo", go_on)("btnShow", all_attributes);
        b("tip", message)("quote", quote);
    }
};

int32_t all_priests() { return get_const_whole(CIDEnum::crystalPriestCount); }

Climb climbing_attribute(Label& label) {
    return {label, [&label](double value) { label.set_text(get_num_show_by_type(value, NUM_SHOW_TYPE3)); }};
}

/// Why the hero rises no further here; "" where a button says it.
std::string words_for(LevelBlock block) {
    switch (block) {
        case LevelBlock::SoulLink: return "灵魂共鸣中，无法升级";
        case LevelBlock::TempleLends: return get_game_text(1177, "英灵殿共享中，无法升级");
        case LevelBlock::PriestsBehind:
            return format_game_text(55000040, "祭祀等级需均达到%d级", {get_hero_max_vha_lv().next});
        case LevelBlock::TopLevel:
            return get_game_text(55000031, "55000031") +
                   format_text("(%d/%d)", {get_battle_bag().mLvHeroNum, all_priests()});
        case LevelBlock::LastGrade: return get_game_text(55000033, "55000033");
        default: return "";
    }
}

class RoleInfo : public LevelPage {
public:
    RoleInfo();

    void show(const QvBagHERO& hero) override;
    void show_copy(const QvBagHERO& hero, HeroPageTag mode) override;
    void hideShipBtn() override { offer_skip({}); }
    void continueLevelUp() override;
    bool take_level_tip(int32_t level) override { return std::exchange(tip_level_, 0) == level; }

private:
    const QvBagHERO* hero() const { return get_battle_bag().get_bag_hero(hero_); }
    void show_attributes(const QvBagHERO& hero, int32_t level, bool same_hero);
    void show_skills(const QvBagHERO& hero, bool plain);
    void show_link(const QvBagHERO& hero);
    void show_controls(const QvBagHERO& hero, LevelBlock block);
    void show_step(const QvBagHERO& hero);
    void offer_skip(std::optional<int32_t> level);

    void touch_button(const Touch& touch);
    void tell_where_to_get(const std::vector<ItemCount>& costs) const;
    bool raise_level(const QvBagHERO& hero);
    void ask_about_skill(const QvBagHERO& hero, const SkillGain& gain);
    void ask_about_skip();
    void lead_on();
    void sendLvUpMsg(int64_t hero, int32_t level, int32_t purLv);

    LevelPageLayout ui_;
    Climb level_{*ui_.level, [this](double level) { ui_.level->set_text(from_num_to_str(level)); }};
    Climb life_ = climbing_attribute(*ui_.life), attack_ = climbing_attribute(*ui_.attack),
          armour_ = climbing_attribute(*ui_.armour);
    RequestButton request_{{}};  // the button keeps its looks, since it is held across many requests
    int64_t hero_ = 0;
    int32_t upLv = 0;  // whose price is shown
    std::optional<int32_t> skipLv;
    int32_t tip_level_ = 0;
    bool held_ = false;
};

RoleInfo::RoleInfo() : ui_(load<LevelPageLayout>(Fit::Own)) {
    ui_.raise->on_touch([this](const Touch& touch) { touch_button(touch); });
    ui_.skip->on_click([this] { ask_about_skip(); });
    ui_.go_on->on_click([this] { lead_on(); });
    ui_.all_attributes->on_click([this] { OpenHeroBaseInfTip(hero_); });
    listen(BAG_UPDATE, [this] {
        const QvBagHERO* own = hero();
        if (own && ui_.cost_row->visible()) show_step(*own);
        if (own && skipLv && !is_can_up_skip(own->mColor, own->mHeroLv).offered) hideShipBtn();
    });
    ui_.partner_place->on_click([this] {
        const QvBagHERO* own = hero();
        if (own && own->mSoulConnID <= 0 && get_main_ctrl().onGoToMoudle(SID_ALTAR_MOD1, hero_)) removeRoleDetailView();
    });
}

// What is shown -------------------------------------------------------------------------------------------------------

void RoleInfo::show(const QvBagHERO& hero) {
    const bool same_hero = std::exchange(hero_, hero.mDbID) == hero.mDbID;
    if (!same_hero) held_ = false, tip_level_ = 0;
    if (!same_hero || (skipLv && !is_can_up_skip(hero.mColor, hero.mHeroLv).offered)) hideShipBtn();

    QvBagHERO grown = hero;
    grown.rebuild_props();
    const LevelBlock block = level_block_of(hero);
    const bool lent = block == LevelBlock::TempleLends;
    show_attributes(grown, lent ? get_battle_bag().getVahaHeroLv() : hero.mHeroUseLv, same_hero);
    ui_.level->set_color(lent ? theme_text("good").color : theme_text("number").color);
    show_skills(hero, false);
    show_link(hero);
    show_controls(hero, block);
}

void RoleInfo::show_copy(const QvBagHERO& hero, HeroPageTag mode) {
    show_attributes(hero, hero.mHeroUseLv, false);
    ui_.level_caption->set_text("最高等级");  // as strong as his grade lets him become
    show_skills(hero, mode == Page_Pub);
    for (Node* control :
         std::initializer_list<Node*>{ui_.raise, ui_.go_on, ui_.cost_row, ui_.message, ui_.all_attributes, ui_.link})
        control->set_visible(false);
    const JXUnitDT* unit = hero.get_hero_cfg();
    ui_.quote->set_text(unit && !unit->get_unit_desc().empty() ? "“" + unit->get_unit_desc() + "”" : "");
}

void RoleInfo::show_attributes(const QvBagHERO& hero, int32_t level, bool same_hero) {
    const auto show = same_hero ? &Climb::climb_to : &Climb::set;
    (level_.*show)(level);
    (life_.*show)(hero.get_cur_atr(PROP_MaxHP));
    (attack_.*show)(hero.get_cur_atr(PROP_Attack));
    (armour_.*show)(hero.get_cur_atr(PROP_Armor));
}

void RoleInfo::show_skills(const QvBagHERO& hero, bool plain) {
    const std::vector<QvPanelSkl> skills = hero.get_panel_show_skills();
    for (size_t i = 0; i < ui_.skills.size(); ++i) {
        const SkillPlace& shown = ui_.skills[i];
        shown.place->set_visible(i < skills.size());
        if (i >= skills.size()) continue;
        const QvPanelSkl& skill = skills[i];
        shown.icon->updateView(plain ? SKI_SHOW5 : skill.mState == SKILL_NONE ? SKI_SHOW2 : SKI_SHOW1, skill);
        const SkillCsv* row = get_skill_cfg_data2(get_trigger_skillId(skill.mId), skill.mLv);
        shown.name->set_text(row ? row->get_skill_name() : "");
        shown.against_players->set_visible(skill.mbPvP);
        shown.place->on_click([skill, unit = hero.mCfgID] { openSkillNote(skill, unit); });
    }
}

void RoleInfo::show_link(const QvBagHERO& hero) {
    ui_.link->set_visible(hero.get_unit_race() == LINK_RACE);
    if (!ui_.link->visible()) return;
    ui_.self->updateView(hero.shown());
    const QvBagHERO* partner = get_battle_bag().get_bag_hero(hero.mSoulConnID);
    ui_.partner->UpdateByBagHero(partner);
}

void RoleInfo::show_controls(const QvBagHERO& hero, LevelBlock block) {
    using enum LevelBlock;
    const bool waits = block == SoulLink || block == TempleLends || block == PriestsBehind;
    ui_.raise->set_visible(block == None || block == UnknownGrade || waits);
    ui_.raise->set_dimmed(waits);
    ui_.raise->set_touch_enabled(!waits);
    ui_.raise->set_title(get_game_text(1617, "升级"));
    ui_.go_on->set_visible(block == TempleLeads || block == GradeCap);
    ui_.go_on->set_title(block == TempleLeads ? get_game_text(1176, "前往英灵殿")
                                              : get_game_text(55000005, "55000005"));
    ui_.message->set_text(words_for(block));
    ui_.cost_row->set_visible(block == None || block == GradeCap);
    if (ui_.cost_row->visible()) show_step(hero);
    if (block != None) hideShipBtn();
    if (block == TopLevel && get_battle_bag().mLvHeroNum == all_priests()) get_guide_instance().set_tupo_guide_info();
}

void RoleInfo::show_step(const QvBagHERO& hero) {
    upLv = next_level_target(hero);
    const int32_t levels = upLv - hero.mHeroLv;
    ui_.raise->set_title(format_game_text(46000116, "46000116:%s", {levels > 1 ? std::to_string(levels) : ""}));
    const std::vector<ItemCount> costs = get_LvUp_cost(hero.mHeroLv, hero.mHeroLv + std::max(levels, 1));
    for (size_t i = 0; i < ui_.costs.size(); ++i) {
        ui_.costs[i].place->set_visible(i < costs.size());
        if (i >= costs.size()) continue;
        ui_.costs[i].count.show(costs[i]);
        add_base_tip2(ui_.costs[i].place, costs[i].mCfgID);
    }
}

void RoleInfo::offer_skip(std::optional<int32_t> level) {
    skipLv = level;
    ui_.skip->set_visible(level.has_value());
    if (level) ui_.skip->set_title(format_game_text(1104, "升至%d级", {*level}));
}

// Rising --------------------------------------------------------------------------------------------------------------

void RoleInfo::touch_button(const Touch& touch) {
    held_ = false;
    const QvBagHERO* own = hero();
    if (touch.phase != TouchPhase::Began || !own) return;
    if (const HeroLevelJump jump = is_can_up_skip(own->mColor, own->mHeroLv); jump.offered && !skipLv) {
        return offer_skip(jump.level);
    }
    held_ = raise_level(*own);
}

void RoleInfo::continueLevelUp() {
    if (const QvBagHERO* own = hero(); own && held_) held_ = raise_level(*own);
}

/// Of several things the last that he lacks, which is the rarest.
void RoleInfo::tell_where_to_get(const std::vector<ItemCount>& costs) const {
    for (size_t i = std::min(costs.size(), ui_.costs.size()); i-- > 0;) {
        if (!can_afford(costs[i])) return void(add_item_tip(*ui_.costs[i].place, costs[i].mCfgID));
    }
}

/// Whether a request is under way afterwards.
bool RoleInfo::raise_level(const QvBagHERO& hero) {
    if (request_.waits()) return true;
    if (level_block_of(hero) != LevelBlock::None) return false;
    if (upLv <= hero.mHeroLv) {
        show_tips_pop(1190, "道具不足！请先购买升级所需道具");
        tell_where_to_get(get_LvUp_cost(hero.mHeroLv, hero.mHeroLv + 1));
        return false;
    }
    if (const SkillGain gain = getSkillUpState(hero, hero.mHeroLv + 1); gain.state != SKILL_NO) {
        ask_about_skill(hero, gain);
        return false;
    }
    sendLvUpMsg(hero_, hero.mHeroLv, upLv);
    return true;
}

void RoleInfo::ask_about_skill(const QvBagHERO& hero, const SkillGain& gain) {
    const int32_t level = hero.mHeroLv;
    BoxSkills body{.costs = get_LvUp_cost(level, level + 1)};
    if (gain.state == SKILL_UP) body.skills.push_back({.mId = gain.skill, .mLv = gain.level - 1});
    body.skills.push_back({.mId = gain.skill, .mLv = gain.level});
    const auto agree = [page = Weak(this), id = hero_, level] {
        if (!page) return;
        page->tip_level_ = level + 1;
        page->sendLvUpMsg(id, level, level + 1);
    };
    openFuncBox({.text = gain.state == SKILL_UNLOCK ? get_game_text(1191, "解锁新技能，是否升级?")
                                                    : get_game_text(1192, "技能升级，是否升级?"),
                 .buttons = {{.on_click = agree}, {}},
                 .locked = true},
                std::move(body));
}

void RoleInfo::ask_about_skip() {
    const QvBagHERO* own = hero();
    if (!own || !skipLv) return;
    const int32_t from = own->mHeroLv, to = *skipLv;
    const auto agree = [page = Weak(this), id = hero_, from, to] {
        if (!page) return;
        page->sendLvUpMsg(id, from, to);
        page->hideShipBtn();
    };
    openFuncBox({.title = get_game_text(1181, "一键升级"), .buttons = {{.on_click = agree}, {}}},
                BoxLevels{get_LvUp_cost(from, to), from, to});
}

void RoleInfo::lead_on() {
    if (get_battle_bag().mVahaState > 0) {
        if (get_main_ctrl().onGoToMoudle(SID_YLSD_10801)) removeRoleDetailView();
        return;
    }
    popups().openTipBox({.text = get_text_info(55000032),
                         .buttons = {{.on_click = [] { events().raise(HERO_PAGE_SWITCH, Page_Skill); }}, {}}});
}

void RoleInfo::sendLvUpMsg(int64_t hero, int32_t level, int32_t purLv) {
    request_.send(JexMsgHeroSendOPT{get_role_id(), hero, HERO_PRO_LVUP, HeroLvUpOpt{level, purLv}});
}

}  // namespace

Owned<LevelPage> make_level_page() { return make_node<RoleInfo>(); }
