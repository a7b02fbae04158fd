#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/skeleton.h"

/// An effect that looks after itself: a spark that goes when it has played, a frame that opens and then keeps glowing,
/// a pointing hand that fades when it has been followed.
///
///     auto& frame = add(create_skeleton_node(false, "atlres/uiskle/xuanzhong", [](QvAtlND& node, auto&) {
///         node.remove_skeleton_event();
///         node.setAnimation(0, "xunhuan", true);
///     }));
///     frame.setAnimation(0, "kaishi", false);
///
/// As with every moving picture, nobody waits for art: without any, cues and end are told at once.
class QvAtlND : public Node {
public:
    /// Hears the name of the animation that has ended, or of the cue.
    using Handler = std::function<void(QvAtlND& node, const std::string& name)>;
    enum class News { Complete, Cue };

    /// With `auto_recycle` it removes itself a moment after the first end of an animation.
    QvAtlND(bool auto_recycle, const std::string& path, Handler on_complete = {});

    Skeleton& get_atl_node() { return *skeleton_; }
    Skeleton& create_atl(const std::string& path, Handler on_complete = {});  // another picture, with all else anew
    void setAnimation(int track, const std::string& name, bool loop) { skeleton_->setAnimation(track, name, loop); }

    void add_skeleton_complete_handler(Handler handler);
    void add_skeleton_event_handler(Handler handler);
    /// Stops listening for one kind, or for both. Who doesn't hear of the end doesn't go at it either.
    void remove_skeleton_event(std::optional<News> kind = {});

    void enable_auto_recycle();  // goes in a moment, whatever plays
    void fade_atl_out(double seconds);

private:
    void auto_recycle();

    Skeleton* skeleton_ = nullptr;
    bool mbAutoRecycle;
};

inline Owned<QvAtlND> create_skeleton_node(bool auto_recycle, const std::string& path,
                                           QvAtlND::Handler on_complete = {}) {
    return make_node<QvAtlND>(auto_recycle, path, std::move(on_complete));
}
