#include "territory/cities/site_sheet.h"

#include "base/game_text.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/rich_text.h"

void SiteSheet::Tax::bind(Binder& b) { b.self(whole)("icon", icon)("value", value); }

void SiteSheet::bind(Binder& b) {
    b("txt_title", title)("", view)("power_plate", power_plate)("Label_power", power)("words", words);
    b("level_box/caption", kind_caption)("level_box/value", kind);
    b("tax_box/caption", tax_caption)("tax_box/value", tax)("tax_box/icon", tax_icon)("other_tax_{n}", other_taxes);
}

void SiteSheet::show(const LandItemData& site) {
    const JXTerritoryCsv& row = site.mCfgData;
    title->set_text(row.mTerritoryName);
    view.show(site);
    power_plate->set_visible(!site.is_captured());
    power->set_text(format_game_text(1211, "推荐战力：%d", {whole_part(row.mRecomLevel)}));
    kind_caption->set_text(get_game_text(35000091, "类型"));
    kind->set_text(row.mHeaderName);
    write_on_paper(*words, row.mTerritoryDesc);
}
