#pragma once

#include <memory>

#include "app/view.h"

class QvLordITM;
struct BuildDetailLayout;

/// What shows around a site when the leader has come: its name, its governor, and a button for each thing to do there.
class LordBuildDetail : public BaseNode {
public:
    LordBuildDetail();
    ~LordBuildDetail() override;

    void show_detail_node(QvLordITM& site);
    void clear_build_detail();
    QvLordITM* get_cur_item() const { return buildItem.get(); }  // also while its window is open

private:
    void updateViewInf();

    std::unique_ptr<BuildDetailLayout> ui_;
    Weak<QvLordITM> buildItem;
};
