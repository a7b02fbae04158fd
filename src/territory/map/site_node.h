#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/layout.h"
#include "territory/registry.h"

class Button;
class Image;
class Label;
class QvLordITM;

/// The buttons that show around a site when the leader has come.
enum SiteButton : int { BTN_TAG_NONE = 0, BTN_TAG_BATTLE = 1, BTN_TAG_UP = 2, BTN_TAG_TASK = 3, BTN_TAG_APPOINT = 4 };

/// What one kind of site adds to all that sites share: its marks, and what it opens.
class SiteKind {
public:
    virtual ~SiteKind() = default;
    virtual void show() {}  // at first, and whenever something is known anew
    virtual void open(SiteButton button) = 0;
    virtual bool is_there() const { return true; }  // false: neither seen nor in anybody's way, for now
};
/// None for an unknown kind.
std::unique_ptr<SiteKind> make_site_kind(QvLordITM& node);

/// How hard a site is for the player, 1 to 4: he is strong enough, nearly, hardly, or far from it.
int cul_build_color_info(double recommended, double power);

struct SiteMarks {
    static constexpr auto kTemplate = "site_marks";
    Image* power;
    Label* power_text;
    Node *swords, *lock;
    Button* tax;
    void bind(Binder& b);
};

/// A site on the map: its building, which takes the touches, and around it what it takes to capture it, its lock and
/// the flag for its taxes.
class QvLordITM : public Widget {
public:
    /// `map`: any widget of the map's layout. `touched` gets every touch of the building.
    QvLordITM(const LandItemData& site, const Node& map, std::function<void(QvLordITM&, const Touch&)> touched);
    ~QvLordITM() override;

    const LandItemData& site;

    bool belongs_on_map() const { return kind_ != nullptr; }
    bool is_there() const { return kind_->is_there(); }
    bool is_locked() const;
    Rect click_area() const { return click_->bounding_box(); }
    Rect reach() const;  // on the map, with all its marks
    bool has_tax_flag() const;

    void update_item_info();
    void update_power_info(double lord_power);
    void update_lock();
    void update_tax_state();
    void show_recommended(bool show);
    void show_light(bool show);
    /// Half a name isn't read, nor one whose building nobody sees: it is gone while one of these parts of the map is
    /// covered there.
    void hide_name_below(std::span<const Rect> panels);
    void lord_item_show(SiteButton button = BTN_TAG_NONE) { kind_->open(button); }

    // For its kind

    void show_art(int32_t level);
    Node* art() { return art_; }
    /// A template of the map's layout, stretched over the building.
    template <class Marks>
    Marks& add_marks() {
        return static_cast<RowNode<Marks>&>(take_marks(make_row<Marks>(map_))).row;
    }

private:
    Node& take_marks(Owned<Widget> marks);
    void place_marks();
    void show_ring(std::string_view name, const std::string& path, const std::string& animation, int z, bool show);

    const Node& map_;
    Node* art_ = nullptr;
    const JXBuildResCsv* art_row_ = nullptr;
    Widget* click_ = nullptr;
    std::vector<Node*> all_marks_;
    std::vector<Subscription> hidden_name_;
    SiteMarks* marks_ = nullptr;
    std::unique_ptr<SiteKind> kind_;
};

/// Where a site stands now.
Vec2 place_of(const LandItemData& site);
