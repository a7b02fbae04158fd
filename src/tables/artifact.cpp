/*
 * Reads artifact levels from table rows and answers which artifacts exist and whether the player
 * can compose one. An artifact's rows form a group, whose first row stands for the artifact as a
 * whole. The composing check takes its parts from that row and compares them with what the player
 * owns.
 */
#include "tables/artifact.h"

#include "tables/item_kinds.h"
#include "tables/load_table.h"
#include "tables/player_facts.h"
#include "tables/relic.h"

void ArtifactCsv::read(const CsvRow& row) {
    mArtifactID = row.integer("ArtifactID");
    mArtifactLv = row.integer("ArtifactLv");
    mItemName = row.text("ArtifactName");
    mArtiTxt = row.integer("TxtID");
    mArtifactIco = row.text("ArtifactIco");
    mItemColor = row.integer("ArtifactColor");
    mLmts = WearLimit(get_csv_num_arry(row, "Lmt"));
    const auto score = split_strs_to_number(row.text("Score"), '|');
    mItemPower = number_at(score, 0);
    mItemScore = number_at(score, 1);
    for (const char slot : {'1', '2', '3', '4', '5', '6'}) {
        const std::string column = std::string("ActPart") + slot;
        // A slot without a column adds nothing, so places in `mActParts` needn't match slot
        // numbers: with only slots 1 and 3, slot 3 sits at index 1.
        if (!row.has(column)) continue;
        const auto part = get_csv_num_arry(row, column);
        mActParts.push_back({number_at(part, 0), number_at(part, 1)});
    }
    mArtiAtr = row.text("ArtifactAttr");
    mAtrAry = read_attr_operations(mArtiAtr);
    mSkillID = get_csv_num_arry(row, "SkillID");
    mSkillIco = row.text("SkillIco");
    mSkillDes = row.text("SkillDes");
    mItemJob = get_csv_num_arry(row, "ItemJob");
}

const ArtifactCsv* get_artifact_data(int32_t artifact) {
    const auto& levels = get_artifact_all(artifact);
    return levels.empty() ? nullptr : levels.front();
}

std::vector<const ArtifactCsv*> get_artifact_list() {
    std::vector<const ArtifactCsv*> list;
    for (const ArtifactCsv& row : table_of<ArtifactCsv>().rows()) {
        // Compares addresses, not contents: only the row that leads its own group passes, which
        // lists each artifact once.
        if (get_artifact_data(row.mArtifactID) == &row) list.push_back(&row);
    }
    return list;
}

bool isCanComplex(int32_t artifact) {
    const ArtifactCsv* row = get_artifact_data(artifact);
    if (!row) return false;
    int64_t fragments = 0;
    for (const ItemCount& part : row->mActParts) {
        // A relic in the bag costs nothing, a missing one adds its fragments. Two missing relics
        // of 10 and 20 need 30 `ARTIFACT_SP` together.
        if (player_facts().get_bag_relic(part.mCfgID) < 1) fragments += get_relic_comState(part.mCfgID).fragments;
    }
    return fragments <= player_facts().get_my_unique_item(ARTIFACT_SP);
}

// Puts the loader's code into this file, so that others can link to it without seeing its
// definition.
template void load_table<ArtifactCsv>();
