// What the altar asks before it promotes, links, parts, or turns the void key.
#include "base/game_text.h"
#include "base/numbers.h"
#include "common/cells/item_cell.h"
#include "common/kit/kit_parts.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/message_box.h"
#include "engine/button.h"
#include "hero/altar/parts.h"
#include "hero/altar/popups.h"
#include "hero/altar/requests.h"
#include "hero/change_rows.h"
#include "hero/gear/rules.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/hero/ids.h"
#include "tables/special_items.h"
#include "tables/unit.h"

namespace {

/// A pop-up whose OK asks the server, once.
template <class Layout>
class Question : public BaseTip {
protected:
    Question() : ui_(load<Layout>()) {
        ui_.cancel->on_click([this] { onClose(); });
    }

    Layout ui_;
    RequestButton asking_{{ui_.ok}};
};

struct StepLayout {
    static constexpr auto kLayout = "altar/HeroUpOK";
    Label *title, *caption;
    GradedCell before, after;
    Node *changes, *given;
    Button *ok, *cancel;
    void bind(Binder& b) {
        b("txt_title", title)("item_1", before)("item_2", after)("panel_info", changes)("txt_section", caption);
        b("panel_item_1", given)("btn_ok", ok)("btn_cancel", cancel);
    }

    void show_changes(const HeroChanges& rows) const {
        changes->add(make_node<ChangeRows>(rows, ChangeRows::Look::Preview));
    }
};

constexpr Size kGivenCell{152, 189};

class HeroUpOk : public Question<StepLayout> {
public:
    HeroUpOk(const QvBagHERO& hero, Promotion promotion) : promotion_(std::move(promotion)) {
        HeroDT shown = hero.shown();
        ui_.before.show(shown);
        ++shown.mColor;
        ui_.after.show(shown);
        ui_.show_changes(getUpTipAttrShow(hero, UP_GRADE, false));
        show_given_heroes(*ui_.given, promotion_.all(), kGivenCell);
        ui_.ok->on_click([this] { confirm(); });
    }

private:
    /// Legends are asked about once more, unless they are the hero's own copies.
    void confirm() {
        if (asking_.waits() || !check_promotion(promotion_)) return;
        BoxThings legends;
        std::string names;
        for (const AConfig::Kind kind : {AConfig::SAME_RACE, AConfig::ANY_COLOR}) {
            for (const int64_t id : promotion_.of(kind)) {
                const QvBagHERO& given = *get_battle_bag().get_bag_hero(id);
                if (!given.get_hero_cfg()->is_legend_hero()) continue;
                legends.things.push_back({HeroDT{given.mCfgID, given.mHeroLv, given.mColor}});
                names += "{0xd98cff" + given.get_hero_cfg()->get_unit_name() + "}，";
            }
        }
        const auto send = [view = Weak(this)] {
            if (view && check_promotion(view->promotion_)) sendUpMsg(view->asking_, view->promotion_);
        };
        if (names.empty()) return send();
        openFuncBox({.text = format_game_text(26001006, "升品材料中含有神话级英雄%s是否消耗！", {names}),
                     .buttons = {{.on_click = send}, {}}},
                    std::move(legends));
    }

    const Promotion promotion_;
};

class HeroConnOk : public Question<StepLayout> {
public:
    HeroConnOk(const QvBagHERO& hero, const QvBagHERO& partner) {
        ui_.title->set_text(get_game_text(91000001, "灵魂共鸣"));
        ui_.caption->set_text("共鸣英雄");
        HeroDT shown = hero.shown();
        ui_.before.show(shown, LV_TYPE_VHA);
        shown.mColor = partner.mColor;
        shown.mHeroLv = partner.mHeroLv;
        ui_.after.show(shown);
        ui_.show_changes(getConnTipAttrShow(hero, {partner.mHeroLv, partner.mColor, hero.mHeroUseLv}));
        show_given_heroes(*ui_.given, {partner.mDbID}, kGivenCell);
        ui_.ok->on_click(
            [this, id = hero.mDbID, other = partner.mDbID] { sendConnHeroMsg(asking_, id, other, SOUL_ON); });
    }
};

struct ConnCancelLayout {
    static constexpr auto kLayout = "altar/HeroConnCancel";
    GradedCell before, after;
    std::array<ItemNode*, 2> worn;
    Label* nothing;
    Button *ok, *cancel;
    PriceButton price;
    void bind(Binder& b) {
        b("Panel_node1", before)("Panel_node2", after)("worn_{n}", worn)("miss_tips", nothing);
        b("btn_ok", ok)("btn_ok", price)("btn_cancel", cancel);
    }
};

class HeroConnCancel : public Question<ConnCancelLayout> {
public:
    explicit HeroConnCancel(const QvBagHERO& hero) {
        HeroDT shown = hero.shown();
        ui_.before.show(shown);
        shown.mColor = AConfig::CONN_HERO_COLOR;
        shown.mHeroLv = hero.mIsValHero ? hero.mValLv : AConfig::CANCEL_HERO_LV;
        ui_.after.show(shown);
        const std::array pieces{get_worn_thing(hero, EP_JEWELTY), get_worn_thing(hero, EP_ARTIFACT)};
        for (size_t i = 0; i < pieces.size(); ++i) {
            if (pieces[i]) {
                ui_.worn[i]->updateView(*pieces[i]);
            } else {
                ui_.worn[i]->clear();
            }
        }
        ui_.nothing->set_visible(!pieces[0] && !pieces[1]);
        ui_.price.show(get_parting_price());
        ui_.ok->on_click(
            [this, id = hero.mDbID, other = hero.mSoulConnID] { sendConnHeroMsg(asking_, id, other, SOUL_OFF); });
    }
};

struct ConnKeyLayout {
    static constexpr auto kLayout = "altar/HeroConnKey";
    Label *title, *owned;
    Node *binding, *unbinding;
    ItemNode* key;
    Image* icon;
    Button *ok, *cancel;
    void bind(Binder& b) {
        b("txt_title", title)("Panel_bind", binding)("Panel_node1", key)("Panel_unbind", unbinding);
        b("Image_prop", icon)("cur_num", owned)("btn_ok", ok)("btn_cancel", cancel);
    }
};

class HeroConnKey : public Question<ConnKeyLayout> {
public:
    explicit HeroConnKey(const QvBagHERO& hero) {
        const bool bound = hero.mSoulConnKey == 1;
        ui_.title->set_text(bound ? get_game_text(91000017, "解绑") : get_game_text(91000015, "绑定"));
        ui_.binding->set_visible(!bound);
        ui_.key->updateView({.mCfgID = SOUL_KEY_ID, .mCount = 1});
        ui_.key->isCanClick(true);
        const auto price = get_const_whole(CHERO_LVUPCOST5);
        ui_.unbinding->set_visible(bound);
        ui_.icon->set_picture(getItemIconByCfgID(price));
        const auto show_held = [this, price] {
            const BatOBJBag& bag = get_battle_bag();
            ui_.key->setExtreNum(bag.get_my_unique_item(SOUL_KEY_ID));
            ui_.owned->set_text(get_num_show(static_cast<double>(bag.get_my_unique_item(price))));
        };
        listen(BAG_UPDATE, show_held);
        show_held();
        ui_.ok->on_click([this, id = hero.mDbID, bound] { sendConnKeyMsg(asking_, id, bound ? SOUL_OFF : SOUL_ON); });
    }
};

struct OpenQuestion {
    ViewSlot<BaseTip> slot;
};

/// Nothing opens about a hero who is gone.
template <class View, class... More>
void ask_about(int64_t hero, const More&... more) {
    if (const QvBagHERO* held = get_battle_bag().get_bag_hero(hero)) {
        session().get<OpenQuestion>().slot.open(Layer::Main, [&] { return make_node<View>(*held, more...); });
    }
}

}  // namespace

bool check_promotion(const Promotion& promotion) {
    if (promotion.holds()) return true;
    show_tips_pop(46000004, "升级材料不足！");
    return false;
}

void createHeroUpOk(const Promotion& promotion) { ask_about<HeroUpOk>(promotion.hero, promotion); }

void createConnOk(int64_t hero, int64_t partner) {
    if (const QvBagHERO* other = get_battle_bag().get_bag_hero(partner)) ask_about<HeroConnOk>(hero, *other);
}

void createConnCancel(int64_t hero) { ask_about<HeroConnCancel>(hero); }
void createConnKey(int64_t hero) { ask_about<HeroConnKey>(hero); }
void close_altar_question() { session().get<OpenQuestion>().slot.close(); }
