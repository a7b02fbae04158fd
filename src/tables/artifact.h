#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/attribute.h"
#include "tables/game_text.h"
#include "tables/item_quality.h"
#include "tables/table.h"
#include "tables/wear_limit.h"

/// One level of an artifact: what a hero wears beside the equipment, composed of up to six relics.
struct ArtifactCsv : QualityShown {
    int32_t mArtifactID = 0, mArtifactLv = 0;
    std::string mItemName;
    int32_t mArtiTxt = 0;
    std::string mArtifactIco;
    WearLimit mLmts;
    double mItemPower = 0, mItemScore = 0;  // combat power, and percent of the wearer's own
    std::vector<ItemCount> mActParts;       // a relic for each slot
    std::string mArtiAtr;                   // as battles want it
    AttrOperations mAtrAry;
    std::vector<int32_t> mSkillID;  // the trigger of its passive skill first
    std::string mSkillIco, mSkillDes;
    std::vector<int32_t> mItemJob;

    static constexpr std::string_view kFile = "tables/Config_Artifact.csv";
    int64_t key() const { return joined_key(mArtifactID, mArtifactLv); }
    int32_t group() const { return mArtifactID; }
    void read(const CsvRow& row);

    const std::vector<ItemCount>& getActParts() const { return mActParts; }
    int32_t get_limit_color() const { return mLmts.grade; }
    std::string get_limit_desc() const { return mLmts.text(); }
    bool is_artifact_enable(int32_t grade, int32_t hero_level) const { return mLmts.allows(grade, hero_level); }
    const TxtCsvItm& get_item_txt_inf() const { return get_text_of(mArtiTxt); }
    const std::string& get_item_name() const { return get_item_txt_inf().mName; }
    const std::string& get_item_desc() const { return get_item_txt_inf().mDesc; }
    std::string get_artifact_icon() const { return "icons/icnitem/" + mArtifactIco + ".png"; }
};

inline const ArtifactCsv* get_artifact_of(int32_t artifact, int32_t level) {
    return table_of<ArtifactCsv>().find(joined_key(artifact, level));
}
/// An artifact's levels in the order of the table; empty for an unknown one.
inline const std::vector<const ArtifactCsv*>& get_artifact_all(int32_t artifact) {
    return table_of<ArtifactCsv>().group(artifact);
}
/// The first row of an artifact: what it is before anybody strengthens it.
const ArtifactCsv* get_artifact_data(int32_t artifact);
/// The first row of each artifact, in the order of the table.
std::vector<const ArtifactCsv*> get_artifact_list();

/// Whether the player's relics and fragments make this artifact now.
bool isCanComplex(int32_t artifact);
