#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "app/view.h"
#include "tables/skill.h"

struct PromptLayout;

/// What a prompt is about; each kind has a box of its own.
enum PopType : int32_t {
    POP_BUY_HERO_NUMBER = 1,  // more room for heroes
    POP_OPEN_NEW_SKILL = 2,
    POP_UP_SKILL_LEVEL = 3,
    POP_COMMON_TIPS = 4,
};

/// What something costs, and what the player has of it.
struct NeedItem {
    int32_t mCfgID = 0;
    int64_t mCount = 0, mNeedCnt = 0;
};

/// A prompt that only tells something: whichever button is touched, it closes.
class PopMsgView : public BaseTip {
public:
    explicit PopMsgView(PopType type);
    ~PopMsgView() override;

    /// The open one of this kind, or a new one. None without a root node.
    static PopMsgView* open(PopType type);
    static PopMsgView* checkLayerIsExist(PopType type);

    void setInfo(std::string_view text);
    void addNeedItems(const std::vector<NeedItem>& items);
    void setOpenNewSkillInfo(const QvPanelSkl& skill, const std::vector<NeedItem>& items);
    void setUpSkillInfo(const QvPanelSkl& skill, const std::vector<NeedItem>& items);
    void closeFunc() { remove(); }

private:
    std::unique_ptr<PromptLayout> ui_;
};
