#include "battle/wall/skill_banners.h"

#include <algorithm>

#include "app/effects.h"
#include "app/screen.h"
#include "app/shared_values.h"
#include "app/view.h"
#include "base/numbers.h"
#include "common/kit/fit.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "player/bag_hero.h"
#include "tables/display_res.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

namespace {

constexpr float kBannerStart = 580, kBannerGap = 340;
constexpr float kEdge = 8;           // of the card, where no text may lie
constexpr float kBannerSpeed = 200;  // a second
constexpr float kBannerFades = 800;  // so far below the top

struct BannerLayout {
    static constexpr auto kLayout = "battle/SkillBanner";
    Node* card;
    Image *frame, *portrait;
    Skeleton* flash;
    Label *hero, *skill, *damage;
    void bind(Binder& b) {
        b("card", card)("Icnfrm", frame)("IcnNd", portrait)("flash", flash);
        b("heroNm", hero)("sklNm", skill)("damage", damage);
    }
};

}  // namespace

class QvSklShow : public BaseNode {
public:
    QvSklShow(const QvBagHERO& hero, const JXUnitDT& unit, int32_t skill) : ui_(load<BannerLayout>(Fit::Own)) {
        const HeroGrade* grade = get_grade_of(hero.get_hero_color());
        const JXRWuCsv* looks = unit.get_unit_res();
        const SkillCsv* row = get_skill_cfg_data(skill, hero.get_hero_UseLv());
        if (grade) ui_.frame->set_picture(grade->get_half_res_ex());
        if (looks) ui_.portrait->set_picture(looks->get_half_icon());
        ui_.frame->set_visible(grade);
        ui_.hero->set_text(unit.get_unit_name());
        ui_.skill->set_text(row ? row->get_skill_name() : "");
        fit(*ui_.skill);
        for (Label* text : {ui_.hero, ui_.skill, ui_.damage}) text->set_opacity(0);
        ui_.flash->on_cue([this](const std::string& cue) {
            if (cue == "next1") reveal();
        });
    }

    void show_done(double done, bool care) {
        const std::string number = get_num_show_by_type(done, 0);
        ui_.damage->set_text(!care ? number : done > 0 ? "+" + number : "");
        fit(*ui_.damage);
        if (care) ui_.damage->set_color(theme_text("good").color);
    }
    float y() const { return position().y; }

    bool is_wait_move() const { return mStayTM > 0; }
    void close_move_wait() { mStayTM = -1; }
    void update_wait_time(double seconds) { mStayTM -= seconds; }

    void rise(double seconds, float top) {
        set_position(position() + Vec2{0, kBannerSpeed * static_cast<float>(seconds)});
        if (y() > top) return remove();
        if (y() + kBannerFades >= top && std::exchange(mbfader, false)) NtfRunfadeOut(*this, 0, 2.5);
    }

private:
    void fit(Label& text) const { fit_width(text, ui_.card->size().w - 2 * kEdge); }

    void reveal() {
        ui_.card->set_visible(true);
        NtfRunfadeIn(*ui_.hero, 0.2, 1.5);
        NtfRunfadeIn(*ui_.skill, 0.3, 1.6);
        NtfRunfadeIn(*ui_.damage, 0.5, 1.7);
    }

    BannerLayout ui_;
    double mStayTM = 1;
    bool mbfader = true;
};

SkillBanners::~SkillBanners() {
    for (const auto& [use, banner] : mSklShow) {
        if (banner) banner->remove();
    }
}

void SkillBanners::push_skill_show(int32_t use, const QvBagHERO& hero, int32_t skill) {
    const JXUnitDT* unit = hero.get_hero_cfg();
    if (!unit) return;
    // Newer ones lie deeper: else those that wait would hide the one that rises until it fades.
    const QvSklShow* last = mSklShow.empty() ? nullptr : mSklShow.rbegin()->second.get();
    QvSklShow& banner = field_.add(make_node<QvSklShow>(hero, *unit, skill), last ? last->z() - 1 : MASK_Z_ORDER);
    banner.set_name("QvSklShow");
    banner.set_anchor({0, 0});
    banner.set_position({kDesignSize.w + screen().dw / 2 - banner.size().w, kBannerStart});
    if (const Weak<QvSklShow> earlier = std::exchange(mSklShow[use], &banner)) earlier->remove();
}

void SkillBanners::ref_skill_show(int32_t use, double done, bool care) {
    const auto found = mSklShow.find(use);
    if (found != mSklShow.end() && found->second) found->second->show_done(done, care);
}

void SkillBanners::update_all_skill_show(double seconds) {
    for (const auto& [use, banner] : mSklShow) {
        if (banner && !banner->is_wait_move()) banner->rise(seconds, get_real_height());
    }
    std::erase_if(mSklShow, [](const auto& entry) { return !entry.second; });
    release_next(seconds);
}

/// The oldest that waits has its turn when the one before it has made room. Alone it stays its second, with others
/// behind it it leaves at once.
void SkillBanners::release_next(double seconds) {
    const auto waits = [](const auto& entry) { return entry.second->is_wait_move(); };
    const auto next = std::ranges::find_if(mSklShow, waits);
    if (next == mSklShow.end()) return;
    QvSklShow& banner = *next->second.get();
    if (next != mSklShow.begin() && std::prev(next)->second->y() < banner.y() + kBannerGap) return;
    if (std::any_of(std::next(next), mSklShow.end(), waits)) return banner.close_move_wait();
    banner.update_wait_time(seconds);
}
