#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "device/download.h"

/// A part of the client that isn't in the installed app.
struct QvPckInf {
    int32_t mbWait = 0;  // above 0: needed before the game is entered
    PackageFile file;
    std::string mfile;  // what it is known by
    std::string mName;
    int32_t failures = 0;
    double mProgs = 0;   // percent
    std::string mState;  // what happens to it, for the list view
    int64_t mTime = 0;   // when it was finished, by the device's clock; 0: not yet
};

/// Knows the parts that this build lacks, fetches them while the player plays, and remembers what is there. The update
/// screen fetches those that can't wait.
class QvPckDwnMgr {
public:
    QvPckDwnMgr();

    /// Takes the list (a table with Name, Wait, Url, and where known Sha256 and Size). False where the text is none:
    /// an error page, say. What is known of the parts then stays.
    bool parse_base_pack_inf(const std::string& text);

    const std::vector<QvPckInf>& get_login_list() const { return mPackLGN; }  // missing, and needed at login
    const std::vector<QvPckInf>& get_down_list() const { return mPackInf; }   // missing, in the order of download
    const std::vector<QvPckInf>& get_local_list() const { return mPackDwn; }  // there, the latest first
    bool has_down_list() const { return !mPackInf.empty(); }
    const QvPckInf* get_pack_inf(std::string_view key) const;  // none where no list has it

    /// It is installed: by its file's name, or by what a download has told about it.
    void pack_down_over(const std::string& file);

    /// Fetches what is missing, after some seconds. A failure starts it anew half a minute later. What has failed comes
    /// last then, and waits twice as long each time: a package that is broken on the server stays broken.
    void start_dwn_thread(double delay = 60);
    void update(double dt);  // every tick

private:
    void on_event(int event, int value, const std::string& description);
    void read_record();
    void write_record() const;

    std::vector<QvPckInf> mPackInf, mPackLGN, mPackDwn;
    std::vector<QvPckInf> mAllPack;  // of the list, one for each key
    std::unique_ptr<JexDwnResThrd> thread_;
    double delay_ = -1;  // until the thread starts; below 0: it has, or there is none
};

/// The lists or a progress have changed. Views hold no packages and packages no views.
inline constexpr EventKey<> EVN_PACK_CHANGE{"PackChange"};
/// A part has been installed while the player plays: there are new resources.
inline constexpr EventKey<> EVN_PACK_ARRIVED{"PackArrived"};

inline QvPckDwnMgr& get_pack_dwn_mgr() { return session().get<QvPckDwnMgr>(); }
