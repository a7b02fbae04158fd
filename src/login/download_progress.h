#pragma once

#include <cstdint>
#include <string>

/// How far a row of packages has come. Each has two halves of equal length on the bar: its transfer, then its
/// unpacking.
class DownloadProgress {
public:
    explicit DownloadProgress(int packages) : packages_(packages) {}

    /// A half has come so far, in percent. The answer is the bar's. A report of the wrong half, such as a second "100",
    /// changes nothing.
    double report(bool unpacking, int percent);
    void finish_package() { ++finished_; }

    double percent() const { return percent_; }
    std::string count() const;  // "下载: 2/3"

private:
    int packages_, finished_ = 0;
    double done_ = 0;     // of the halves that are finished
    double percent_ = 0;  // what the bar shows
    bool unpacking_ = false;
};

// Sizes as players read them: 1.50kB, 2.31M.
std::string make_down_size(double bytes);
std::string make_down_speed(double bytes);
/// "2kB/秒, [1.50kB/3.00M]", out of what a download tells about itself; "" where it tells nothing.
std::string make_speed_desc(const std::string& description);
