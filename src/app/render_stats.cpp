#include "app/render_stats.h"

#include "app/root_node.h"
#include "app/screen.h"
#include "base/format.h"
#include "engine/label.h"
#include "engine/stage.h"

void show_render_stats(bool show) {
    constexpr std::string_view kName = "RenderStats";
    constexpr int kAboveAll = 10'000'000;
    DORoruSCN* root = get_dororu_scene();
    if (!root) return;
    if (Node* before = root->child(kName)) before->remove();
    if (!show) return;

    Label& figures = root->add(make_node<Label>("", "number"), kAboveAll);
    figures.set_name(kName);
    figures.set_anchor({0, 0});
    figures.set_scale(screen().scale);
    figures.every(0.5, [&figures](double) {
        const Stage::Cost cost = stage().cost();
        const double frames = cost.seconds > 0 ? 1 / cost.seconds : 0;
        figures.set_text(format_text("%.0f fps, %d calls, %d quads", {frames, cost.batches, cost.quads}));
    });
}
