#pragma once

#include <functional>
#include <memory>

#include "app/version_file.h"
#include "device/download.h"
#include "login/download_progress.h"
#include "login/progress_bar.h"

/// Looks whether there are newer resources, or a newer client, before anything is loaded. What is missing is downloaded
/// and unpacked behind a bar. After newer resources the client begins once more, with them.
class QvGmUpdate : public Node {
public:
    struct Then {
        std::function<void(double percent)> end_update;  // the bar stands there
        std::function<void()> updateVerInfor;            // another version is installed
    };
    explicit QvGmUpdate(Then then);

    void onEnter() override;

private:
    void look_for_versions();
    bool decide(const std::string& version_file);
    void send_to_new_app(const std::string& page);

    void start_download();
    void on_event(int event, int value, const std::string& description);
    void show_progress(bool unpacking, int value, const std::string& description);
    void take_installed(int version, const std::string& description);
    void ask_after_failure();
    void finish();

    Then then_;
    QvProgBar* bar_ = nullptr;
    VersionOffer offer_;
    std::unique_ptr<JexDwnResThrd> thread_;
    DownloadProgress progress_{0};
    bool installed_any_ = false, installed_version_ = false;
};
