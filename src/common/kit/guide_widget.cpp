#include "common/kit/guide_widget.h"

#include "engine/image.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "tables/guide.h"

namespace {

constexpr std::string_view kName = "ExpandNode";

Owned<Node> make_widget(const ExpandCfgCsv& row) {
    if (row.mType == ExpandCfgCsv::Picture) return make_node<Image>("A00Help/expand/" + row.mRes);
    if (row.mType != ExpandCfgCsv::Label) return nullptr;
    const TextStyle style{.font = row.mFName.empty() ? "" : "fonts/" + row.mFName,
                          .size = static_cast<float>(row.mFSize),
                          .color = color_from_hex("#" + row.mColor).value_or(Color{0, 0, 0})};
    return make_node<Label>(row.mDesc, style);
}

}  // namespace

void create_expand_node(Node& target, int32_t id) {
    const ExpandCfgCsv* row = get_expand_cfg(id);
    if (!row) return;
    if (Node* earlier = target.find(kName)) earlier->remove();
    Node* parent = row->mPNode.empty() ? nullptr : target.find(row->mPNode);
    Owned<Node> widget = make_widget(*row);
    if (!widget) return;
    widget->set_name(kName);
    widget->set_anchor({0.5f, 0.5f});
    widget->set_position({static_cast<float>(row->mPos.x), static_cast<float>(row->mPos.y)});
    (parent ? parent : &target)->add(std::move(widget), 100);
}
