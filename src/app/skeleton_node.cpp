#include "app/skeleton_node.h"

#include "app/effects.h"
#include "engine/action.h"

QvAtlND::QvAtlND(bool auto_recycle, const std::string& path, Handler on_complete) : mbAutoRecycle(auto_recycle) {
    set_size({10, 10});
    create_atl(path, std::move(on_complete));
}

Skeleton& QvAtlND::create_atl(const std::string& path, Handler on_complete) {
    stop_actions();
    remove_children();
    skeleton_ = &add(make_skeleton(path), 1000, 78911);
    add_skeleton_complete_handler(std::move(on_complete));
    return *skeleton_;
}

void QvAtlND::add_skeleton_complete_handler(Handler handler) {
    skeleton_->on_complete([this, handler = std::move(handler)](const std::string& animation) {
        if (handler) handler(*this, animation);
        auto_recycle();
    });
}

void QvAtlND::add_skeleton_event_handler(Handler handler) {
    if (handler)
        skeleton_->on_cue([this, handler = std::move(handler)](const std::string& cue) { handler(*this, cue); });
}

void QvAtlND::remove_skeleton_event(std::optional<News> kind) {
    if (kind != News::Cue) skeleton_->on_complete({});
    if (kind != News::Complete) skeleton_->on_cue({});
}

void QvAtlND::enable_auto_recycle() {
    mbAutoRecycle = true;
    auto_recycle();
}

void QvAtlND::fade_atl_out(double seconds) {
    NtfRunfadeOut(*this, 0, seconds, [this] { enable_auto_recycle(); });
}

void QvAtlND::auto_recycle() {
    if (!mbAutoRecycle) return;
    stop_actions();
    run(sequence({wait(0.02), remove_self()}));
}
