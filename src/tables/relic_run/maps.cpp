/*
 * Reads the relic run's floors, rooms, caves and cave options and links them. Rooms, caves and
 * options are tables filled together by load_all_yiji_csv and emptied together by
 * clear_all_yiji_csv, so looking up a room or cave needs the former to have run. Floors are not
 * kept: the map list turns a map's id into a file name, and the file is read into a new list that
 * belongs to the caller. A floor stores only room ids and finds their rows through get_yiji_field.
 */
#include "tables/relic_run/maps.h"

#include "tables/battle_copy.h"

namespace {

constexpr int32_t kBattleRoom = 1;

// An empty name stays empty instead of becoming a path without a file. The ending is passed in
// because animations go without one.
std::string room_picture(const std::string& name, std::string_view ending) {
    return name.empty() ? "" : std::string(kRoomPictures) + name + std::string(ending);
}

}  // namespace

void JYFieldCsv::read(const CsvRow& row) {
    mFieldId = row.integer("FieldID");
    mFieldNm = row.text("FieldName");
    mFieldBkg = row.text("FieldBg");
    mFieldImg = row.text("FieldImg");
    mFieldAni = get_csv_skeleton(row, "FieldGif");
    mFieldEvn = row.integer("FieldEvent");
    mFieldArg = row.real("FieldPara");
    mDiffCoef = row.real("Diff", 1);
    mDealKind = row.integer("DealKind");
    mFieldDes = row.text("FieldDesc");
}

std::string JYFieldCsv::get_floor_bkg() const { return room_picture(mFieldBkg, ".png"); }
std::string JYFieldCsv::get_floor_img() const { return room_picture(mFieldImg, ".png"); }
std::string JYFieldCsv::get_floor_gif() const { return room_picture(mFieldAni.mAtls, ""); }
bool JYFieldCsv::is_copy_field() const { return mFieldEvn == kBattleRoom; }
// The room's argument is a copy's id in battle rooms only, so other rooms give null without a
// lookup.
const CopyBatCsv* JYFieldCsv::get_field_copy_cfg() const {
    return is_copy_field() ? get_bat_copy_data(get_field_cpy_id()) : nullptr;
}

void JYMapCsv::read(const CsvRow& row) {
    mCnyFloor = row.integer("MapFloor");
    mFloorImg = row.text("BackImg");
    int rooms = 0;
    for (size_t place = 0; place < mMapItem.size(); ++place) {
        mMapItem[place] = row.integer("Row" + std::to_string(place + 1));
        // The first room found stores its place, counted from 1, and each further one sets the
        // field back to 0. With only the third cell filled mSingle ends as 3; with the second and
        // fourth it becomes 2 and then 0.
        if (mMapItem[place] != 0) mSingle = ++rooms == 1 ? static_cast<int32_t>(place) + 1 : 0;
    }
}

int32_t JYMapCsv::field_id(int32_t slot) const {
    // A slot outside 1 to 5 gives 0, the same answer as a place without a room.
    return slot >= 1 && slot <= get_item_count() ? mMapItem[static_cast<size_t>(slot - 1)] : 0;
}
const JYFieldCsv* JYMapCsv::get_cnymap_field(int32_t slot) const { return get_yiji_field(field_id(slot)); }
std::string JYMapCsv::get_floor_img() const {
    return "batCnvey/cvyfloor/" + (mFloorImg.empty() ? "img1" : mFloorImg) + ".png";
}

void YJCavTogCsv::read(const CsvRow& row) {
    mTogId = row.integer("ToggleID");
    mTogGrp = row.integer("ToggleG");
    mTogOp = row.integer("OpID");
    mTogDes = row.text("ToggleContent");
    mTogTip = row.text("Tips");
}

void JYCaveCsv::read(const CsvRow& row) {
    mCaveId = row.integer("MstID");
    mGroup = row.integer("ToggleG");
    mCaveDes = row.text("MstDes");
}

const std::vector<const YJCavTogCsv*>& JYCaveCsv::get_cave_toggles() const {
    return table_of<YJCavTogCsv>().group(mGroup);
}

void YJMapEntry::read(const CsvRow& row) {
    id = row.integer("MapID");
    file = row.text("MapFile");
}

void load_yiji_map_config() { table_of<YJMapEntry>().load(); }

std::vector<JYMapCsv> read_floors(std::string_view path) {
    JexCsvUtil file;
    std::vector<JYMapCsv> floors;
    // Rows are taken from the last to the first, so that the lowest floor lands at index 0. The
    // comparison uses the value before the decrement: 3 rows are read as 2, 1, 0, and a count of 0
    // reads none.
    for (int row = file.LoadCsvTable(path); row-- > 0;) floors.emplace_back().read(file.row(row));
    return floors;
}

std::vector<JYMapCsv> load_yiji_csv_nml(int32_t map) {
    const YJMapEntry* entry = table_of<YJMapEntry>().find(map);
    return read_floors("tables/yjyj/" + (entry ? entry->file : "Config_YJMap1") + ".csv");
}

void load_all_yiji_csv() {
    // The rooms stand for all three tables: once they have rows, nothing is read again. If the
    // room table came out empty, the next call tries once more.
    if (!table_of<JYFieldCsv>().rows().empty()) return;
    table_of<JYFieldCsv>().load();
    table_of<JYCaveCsv>().load();
    table_of<YJCavTogCsv>().load();
}

void clear_all_yiji_csv() {
    table_of<JYFieldCsv>().clear();
    table_of<JYCaveCsv>().clear();
    table_of<YJCavTogCsv>().clear();
}

const JYFieldCsv* get_yiji_field(int32_t field) { return table_of<JYFieldCsv>().find(field); }
const JYCaveCsv* get_cave_yj_data(int32_t cave) { return table_of<JYCaveCsv>().find(cave); }
