/*
 * Runs a list of load steps one per tick while a bar shows the progress, so that frames are drawn
 * between them. A step that throws a standard exception is logged and its name kept, and the next
 * tick goes on with the following step. When all are done, the names of the failed ones are shown
 * and the panel removes itself.
 */
#include <exception>

#include "app/view.h"
#include "base/format.h"
#include "base/log.h"
#include "common/kit/toast.h"
#include "debug/debug_tools.h"
#include "debug/reload_panel.h"
#include "engine/label.h"
#include "engine/progress.h"

namespace {

struct ReloadLayout {
    static constexpr auto kLayout = "debug/Reload";
    Progress* bar;
    Label* text;
    void bind(Binder& b) { b("bar", bar)("text", text); }
};

class QvCsvReLoad : public QVBaseUI {
public:
    explicit QvCsvReLoad(std::vector<LoadStep> steps) : ui_(load<ReloadLayout>()), steps_(std::move(steps)) {}

    void tick(double) override {
        // Tested before loading, so an empty list ends on the first tick, and the full bar stays
        // until the tick after the last step.
        if (done_ == steps_.size()) return finish();
        // The count rises before the bar is set: after the first of four steps it reads 25 percent
        // and (1/4).
        run_load_once(steps_[done_++]);
        ui_.bar->set_percent(100.f * static_cast<float>(done_) / static_cast<float>(steps_.size()));
        ui_.text->set_text(format_text("正在加载 ... (%d/%d)", {done_, steps_.size()}));
    }

private:
    void run_load_once(const LoadStep& step) {
        try {
            step.load();
        } catch (const std::exception& failure) {
            log_line("QvCsvReLoad", {{"Step", step.name}}, failure.what());
            failed_ += (failed_.empty() ? "" : "、") + step.name;
        }
    }

    void finish() {
        if (!failed_.empty()) show_pop_tips("加载失败：" + failed_);
        remove();
    }

    ReloadLayout ui_;
    std::vector<LoadStep> steps_;
    size_t done_ = 0;
    std::string failed_;
};

}  // namespace

/// Beside the layers, since it covers the wait for a broken line and the screen saver too.
void reload_by_steps(std::vector<LoadStep> steps) {
    constexpr int kAboveScreenSaver = 100'000;
    DORoruSCN* root = get_dororu_scene();
    // Without a root scene the steps are dropped and nothing is loaded.
    if (!root) return;
    Node& panel = root->add(make_node<QvCsvReLoad>(std::move(steps)), kAboveScreenSaver);
    NtfScaleDFMin(panel);
    NtfCenterNode(panel, *root);
}

void create_qvcsv_reload() { reload_by_steps(data_load_steps()); }
