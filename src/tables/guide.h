#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// What leads a new player through the client: steps that dim the screen, point at a button and let somebody speak.
/// What they mean together, common/guide/chains.h says.

enum GuideType : int32_t { GUIDE_UI_ERR = 0, GUIDE_UI_TALK = 1, GUIDE_UI_BTN = 2, GUIDE_UI_ALL = 3, GUIDE_UI_OTH = 4 };

struct GuideCsv {
    int32_t mGuideID = 0;
    int32_t mExpTo = 0;  // where to go when the step fails; 0: stay
    double mParam = 0;
    int32_t mGuideType = 0;
    int32_t mSubNum = 0, mExpandNum = 0;
    std::string mPara1;      // the view, or names below names that lead to it,
    std::string mPara2;      // the node in it that has to be touched; without one the screen says which,
    std::string mPara3;      // which one of several: a unit, a site, a kind of battle,
    std::string mPara4;      // and the parent of a free step's node
    bool mbNdTchON = false;  // the node gets the touch
    bool mbFreeGuide = false;
    bool mbSkipMoveEvent = false;
    bool mAutoToEnded = false;
    int32_t mFinish = 0;  // 1: on to the next step, 2: the guide is over
    double mDelayShow = 0;
    bool mbAutoNxt = false;  // doesn't wait for what the player's action brings
    std::string mMaskIMG;
    bool mbRecord = false;
    bool mbWay = false;  // only opens the way to the next one
    int32_t mNextStep = 0;
    bool mWaitMsg = false;
    int32_t mMsgId = 0;
    std::string mFingerName;
    PointCell mTaskPos;
    int32_t mBgOpacity = 128;
    int32_t mTextId = 0;
    std::string mDesc;

    static constexpr std::string_view kFile = "tables/A10Help/Config_Guide.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mGuideID; }
    void read(const CsvRow& row);
};

/// The guide that presents a system when it opens.
struct SystemGuideCsv {
    struct Stages {
        int32_t startLv = 0;
        std::optional<int32_t> finishLv;
    };

    int32_t mSID = 0;
    int32_t mExpTo = 0;
    double mParam = 0;
    std::string mSName;
    int32_t mBStep = 0, mEStep = 0;
    int32_t mBLv = 0, mELv = 0;      // main stages at which it applies,
    std::vector<Stages> mExLvTable;  // and further ones
    int32_t mFinishStep = 0;
    std::string mEventName, mDesc;

    static constexpr std::string_view kFile = "tables/A10Help/Config_SystemGuide.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mSID; }
    void read(const CsvRow& row);
};

struct ShowCircleCsv {
    int32_t mSID = 0;
    int32_t mSLv = -1;
    std::string mDesc;

    static constexpr std::string_view kFile = "tables/A10Help/Config_ShowCirCle.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mSID; }
    void read(const CsvRow& row);
};

/// Somebody speaks.
struct SubTalkCsv {
    int32_t mSubID = 0;
    std::string mName;
    int32_t mHeroID = 0;
    PointCell mPos;
    int32_t mRotate = 0;
    double mScale = 1;
    int32_t mNextID = 0;
    int32_t mTextId = 0;
    std::string mDesc;

    static constexpr std::string_view kFile = "tables/A10Help/Config_Sub.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mSubID; }
    void read(const CsvRow& row);
};

/// A label or picture that a step adds to a view.
struct ExpandCfgCsv {
    enum Type : int32_t { Label = 1, Picture = 2 };

    int32_t mExpandID = 0;
    int32_t mType = 0;
    std::string mPNode;  // goes there, or onto the view itself
    PointCell mPos;
    int32_t mFSize = 0;
    std::string mFName, mColor;  // of a label: font file and RRGGBB
    std::string mRes;            // of a picture
    int32_t mTextId = 0;
    std::string mDesc;

    static constexpr std::string_view kFile = "tables/A10Help/Config_Expand.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mExpandID; }
    void read(const CsvRow& row);
};

void load_guide_table();
inline void load_system_guide() { table_of<SystemGuideCsv>().load(); }

inline const GuideCsv* get_guide_of(int32_t step) { return table_of<GuideCsv>().find(step); }
inline const SystemGuideCsv* get_system_guide_of(int32_t system) { return table_of<SystemGuideCsv>().find(system); }
inline const std::vector<SystemGuideCsv>& get_system_guide_table() { return table_of<SystemGuideCsv>().rows(); }
inline const std::vector<ShowCircleCsv>& get_circle_table() { return table_of<ShowCircleCsv>().rows(); }
inline const SubTalkCsv* get_sub_talk_cfg(int32_t talk) { return table_of<SubTalkCsv>().find(talk); }
inline const ExpandCfgCsv* get_expand_cfg(int32_t widget) { return table_of<ExpandCfgCsv>().find(widget); }
/// The argument of a step, else of the system guide of that id.
double get_guide_step_param(int32_t step);
