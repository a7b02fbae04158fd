#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class CsvRow;

/// What a download tells, and what its value says.
enum DownloadEvent : int {
    VALT_NONE = 0,
    VALT_DOWN_PROG = 1,  // percent of this package's transfer
    VALT_UNZ_PROG = 2,   // percent of its unpacking
    VALT_REF_VERS = 3,   // a package is installed: its version, 0 for a part of the client
    VALT_ERR_CODE = 4,   // this package failed, and so the whole job
    VALT_DOWN_LOAD = 5,  // 1: a transfer begins, 2: it has ended, 0: the whole job has
    VALT_UNZIP_ON = 6,   // the same for unpacking
    // Numbers that are taken, but that no download here tells: a broken archive is an error like any other.
    VALT_DOWN_BUFF = 7,
    VALT_USER_DATA = 8,
    VALT_UNZIP_ERR = 9,
};

struct PackageFile {
    int version = 0;
    std::string url;
    std::string sha256;  // checked where it is known
    uint64_t size = 0;
};
/// Out of a row of the web service's lists: its address stands in this column, and "Sha256" and "Size" may stand beside
/// it.
PackageFile read_package_file(const CsvRow& row, std::string_view address);
/// Which package an event is about: its key, see `getfilename`.
std::string package_of(const std::string& description);

/// Downloads packages one after the other, unpacks them and installs them, beside the main thread.
///
/// Parts of the client come first, then its versions from the lowest up, so that whatever ends the job halfway, no
/// version is taken for installed while a lower one is missing. A package that isn't what the list says, or that is no
/// decent archive, is refused, and what was installed before stays.
class JexDwnResThrd {
public:
    /// Called on the main thread. The description is a JSON object: "Files" names the package, and a transfer's
    /// progress has "CurSpd", "DownSz" and "TotalSz" in bytes.
    using Handler = std::function<void(int event, int value, const std::string& description)>;

    JexDwnResThrd();
    ~JexDwnResThrd() { release(); }

    void AddDwnItemZip(int version, const std::string& url) { AddDwnItemZip({.version = version, .url = url}); }
    void AddDwnItemZip(PackageFile file) { files_.push_back(std::move(file)); }
    void AttachHandler(Handler handler);
    void StartDownLoad();

    /// Stops the job; no event comes after this, also when the handler itself asks for it.
    void release();

private:
    struct Job;
    struct Stopped;
    std::vector<PackageFile> files_;
    std::shared_ptr<Job> job_;
};
