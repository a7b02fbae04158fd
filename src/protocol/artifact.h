#pragma once

#include "protocol/bag.h"
#include "protocol/server_codes.h"

// Artifacts, which heroes wear, and the relics inlaid in them.

struct NetRelic {
    int32_t mCfgID = 0;
    int32_t mCount = 0;  // what the player has; in BAG_RELIC_UPDATE what came or went
    void stream(Stream& s) { s(mCfgID, mCount); }
};

struct InlaidRelic {
    int32_t mCfgID = 0;  // 0: an empty slot
    int32_t mCount = 0;
    int32_t mPosId = 0;  // slot, from 0
    void stream(Stream& s) { s(mCfgID, mCount, mPosId); }
};

struct NetArtifact {
    int32_t mCfgID = 0;
    int64_t mArtiId = 0;
    int64_t mCount = 0;   // 0 in BAG_ARTIFACT_UPDATE: the artifact is gone
    int64_t mHeroId = 0;  // who wears it
    int32_t mLv = 0;
    std::vector<InlaidRelic> mRelics;
    void stream(Stream& s) { s(mCfgID, mArtiId, mCount, mHeroId, mLv, mRelics); }
};

inline constexpr int32_t BAG_ARTIFACT_SEND = 491;
struct JexArtifactInit {
    static constexpr int kId = BAG_ARTIFACT_SEND;
    static constexpr auto kName = "JexArtifactInit";
    void stream(Stream&) {}
};

inline constexpr int32_t BAG_ARTIFACT_GET = 492;
struct JexArtifactGet {
    static constexpr int kId = BAG_ARTIFACT_GET;
    static constexpr auto kName = "JexArtifactGet";
    std::vector<NetArtifact> mArtifacts;
    int32_t mIsEnd = 0;
    void stream(Stream& s) { s(mArtifacts, mIsEnd); }
    bool isLast() const { return mIsEnd == 1; }
};

inline constexpr int32_t BAG_RELIC_INIT = 493;
struct JexRelicInit {
    static constexpr int kId = BAG_RELIC_INIT;
    static constexpr auto kName = "JexRelicInit";
    void stream(Stream&) {}
};

inline constexpr int32_t BAG_RELIC_GET = 494;
struct JexRelicGet {
    static constexpr int kId = BAG_RELIC_GET;
    static constexpr auto kName = "JexRelicGet";
    std::vector<NetRelic> mRelics;
    int32_t mIsEnd = 0;
    void stream(Stream& s) { s(mRelics, mIsEnd); }
    bool isLast() const { return mIsEnd == 1; }
};

inline constexpr int32_t RELIC_OPT_SEND = 495;
struct JexRelicOPTSend {
    static constexpr int kId = RELIC_OPT_SEND;
    static constexpr auto kName = "JexRelicOPTSend";
    RELIC_OPT mOptType = {};
    int32_t mRelicId = 0;               // composed or decomposed
    std::vector<CfgCountPair> mRelics;  // what it costs, or what is taken apart
    void stream(Stream& s) { s(mOptType, mRelicId, mRelics); }
};

inline constexpr int32_t RELIC_OPT_GET = 496;
struct JexRelicOPTResult {
    static constexpr int kId = RELIC_OPT_GET;
    static constexpr auto kName = "JexRelicOPTResult";
    RELIC_OPT mOptType = {};
    int32_t mRelicId = 0, mRelicNum = 0, mRet = 0;
    void stream(Stream& s) { s(mOptType, mRelicId, mRelicNum, mRet); }
};

inline constexpr int32_t ARTIFACT_OPT_SEND = 497;
struct JexArtifactOPTSend {
    static constexpr int kId = ARTIFACT_OPT_SEND;
    static constexpr auto kName = "JexArtifactOPTSend";
    ARTIFACT_OPT mOptType = {};
    int32_t mCfgID = 0;
    int64_t mArtiId = 0;  // 0 composes a new one
    std::vector<InlaidRelic> mRelics;
    void stream(Stream& s) { s(mOptType, mCfgID, mArtiId, mRelics); }
};

inline constexpr int32_t ARTIFACT_OPT_GET = 498;
struct JexArtifactOPTResult {
    static constexpr int kId = ARTIFACT_OPT_GET;
    static constexpr auto kName = "JexArtifactOPTResult";
    ARTIFACT_OPT mOptType = {};
    int32_t mCfgID = 0;
    int64_t mArtiId = 0;
    int32_t mRet = 0;
    void stream(Stream& s) { s(mOptType, mCfgID, mArtiId, mRet); }
};

inline constexpr int32_t BAG_ARTIFACT_UPDATE = 1492;
struct JexArtifactUpdate {
    static constexpr int kId = BAG_ARTIFACT_UPDATE;
    static constexpr auto kName = "JexArtifactUpdate";
    std::vector<NetArtifact> mArtifacts;
    void stream(Stream& s) { s(mArtifacts); }
};

inline constexpr int32_t BAG_RELIC_UPDATE = 1494;
struct JexRelicUpdate {
    static constexpr int kId = BAG_RELIC_UPDATE;
    static constexpr auto kName = "JexRelicUpdate";
    std::vector<NetRelic> mRelics;
    void stream(Stream& s) { s(mRelics); }
};
