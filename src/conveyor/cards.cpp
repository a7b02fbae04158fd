#include "conveyor/cards.h"

#include "base/log.h"
#include "base/random.h"
#include "player/battle_bag.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

bool QvCardCFG::init_card_cfg_by_bag(const QvPolCard& record, const QvBagHERO* unit) {
    if (!stand_for(unit)) return false;
    mbLogic = true;
    mCardID = record.mIdCard;
    mbLocked = record.mbRemove > 0;
    return true;
}

bool QvCardCFG::is_born_format() const {
    return !mbLogic && (is_card_of(CARD_LEAD) || is_card_of(CARD_YJUN) || is_call_card());
}

void QvCardCFG::ref_card_lv(const RunLevels& levels) {
    if (!mbLogic) take_level(levels);
}

void QvCardCFG::ref_card_grade(int32_t grade) {
    if (!mbLogic && is_card_of(CARD_HERO)) mCrdGrade = grade + mCardPara;
}

const HeroGrade* QvCardCFG::get_grade_inf() const {
    const JXUnitDT* unit = get_card_unit();
    return get_grade_of(mCrdGrade, unit ? unit->get_unit_grade_type() : GRADE_ORDINARY);
}

int32_t QvCardCFG::get_card_stars() const {
    const HeroGrade* grade = get_grade_inf();
    return grade ? grade->mHeroStar : 0;
}

std::vector<QvPanelSkl> QvCardCFG::get_unit_skill() const {
    const JXUnitDT* unit = get_card_unit();
    if (!unit) return {};
    if (mbLogic) {
        const QvBagHERO* own = get_battle_bag().get_bag_hero(mCardID);
        return own ? own->GetPvESkillData() : std::vector<QvPanelSkl>();
    }
    std::vector<QvPanelSkl> skills;
    for (const int32_t skill : unit->get_unit_pve_skills()) {
        if (skill < 1) break;
        skills.push_back(create_panel_skl_data(skill));
    }
    return skills;
}

std::optional<CardValues> QvCardCFG::get_unit_props(const RunLevels& levels, const RunCastle& castle) const {
    std::optional<CardValues> values = mbLogic ? own_values() : table_values(levels, castle);
    if (values && is_card_of(CARD_HERO)) values->mHeroAb.reset();
    return values;
}

void load_conveyor_card_cfg() {
    log_line("load_conveyor_card_cfg() -- ", "");
    table_of<QvCardCFG>().load();
}

const QvCardCFG* get_card_conveyor(int64_t card) { return table_of<QvCardCFG>().find(card); }
const std::vector<QvCardCFG>& get_conveyor_cards() { return table_of<QvCardCFG>().rows(); }

std::vector<QvCardCFG> get_card_pool(int32_t pool) {
    log_line("get_card_pool() -- ", "");
    std::vector<QvCardCFG> cards;
    for (const QvCardCFG* card : table_of<QvCardCFG>().group(pool)) cards.push_back(*card);
    shuffle_table(cards);
    return cards;
}

std::optional<QvCardCFG> QvPolCard::make_local_card(bool with_bag) const {
    QvCardCFG card;
    if (const QvCardCFG* printed = get_card_conveyor(mIdCard)) {
        card = *printed;
        card.set_card_locked(mbRemove > 0);
        return card;
    }
    const QvBagHERO* own = mbSysCrd == 0 && with_bag ? get_battle_bag().get_bag_hero(mIdCard) : nullptr;
    if (card.init_card_cfg_by_bag(*this, own)) return card;
    if (own) log_line("lostPolBagCard", {{"cardID", mIdCard}});
    return std::nullopt;
}
