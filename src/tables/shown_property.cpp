#include "tables/shown_property.h"

#include "tables/attribute_show.h"

std::vector<PropShown> shown_properties(const AttrOperations& operations) {
    std::vector<PropShown> shown;
    for (const JXAttrExe& operation : operations.list) {
        const AtrCsvConst* property = get_attr_of(operation.mPropID);
        if (!property) break;
        shown.push_back({operation.mPropID, property->mAttrName, operation.mAttVal, operation.mMethod});
    }
    return shown;
}
