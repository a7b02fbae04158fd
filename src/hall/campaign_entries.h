#pragma once

#include "engine/layout.h"

class Button;
class ItemNode;
class RichText;
class Skeleton;
class TabScene;

/// What the player can open from the campaign besides its battles.
struct CampaignEntriesUi {
    Widget* btnJinB;  // what idling has brought
    Button *chatBtn, *taskBtn, *btnGuajiFast, *mainTaskBtn;
    Node *chatAnim, *tipNode, *GetAnim, *journey;
    ItemNode* rewardIcon;
    RichText* richText;
    void bind(Binder& b);
};

/// Keeps those entries true: which are open, which wait to be seen.
class CampaignEntries {
public:
    CampaignEntries(const CampaignEntriesUi& ui, TabScene& tab);

    void update();  // the player has come further, or sees the tab again
    void choose_treasure();
    void gather_gold(Vec2 world);  // coins fly from there into the treasure
    Vec2 get_adventure_entry_wpos() const;

private:
    void add_treasure(TabScene& tab);
    void checkChatIsShow();
    void updateChatBtnTips();
    void updateMainTaskBtn();

    CampaignEntriesUi ui_;
    Node* heap_ = nullptr;         // what is seen of the treasure,
    Skeleton* mJinBAtl = nullptr;  // and the same where it is a moving picture
    Widget* adventure_ = nullptr;
};
