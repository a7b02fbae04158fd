#pragma once

#include "engine/layout.h"

class Button;
class Image;
class ItemNode;
class RichText;
class Skeleton;
class TabScene;
struct JexMsgMainTaskMsgAck;

/// What the player can open from the campaign besides its battles.
struct CampaignEntriesUi {
    Widget* btnJinB;  // what idling has brought
    Button *chatBtn, *taskBtn, *btnGuajiFast, *mainTaskBtn;
    Node *chatAnim, *tipNode, *GetAnim;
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
    const Widget& treasure() const { return *ui_.btnJinB; }

private:
    void ask_milestones(int32_t from);
    void take_milestones(const JexMsgMainTaskMsgAck& page);
    void updateMainTaskBtn();

    CampaignEntriesUi ui_;
    Skeleton* mJinBAtl = nullptr;
    int32_t next_milestone_ = 0;  // the first reward for stages that wasn't taken yet; 0: none
};
