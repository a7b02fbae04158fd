/*
 * Fetches, checks, unpacks and installs packages in turn on a thread of its own. JexDwnResThrd
 * gives a copy of its list to a Job, whose work() runs take() for each file until one fails. News
 * goes through the mailbox to the main thread, where the handler is called; the handler has no
 * lock, so the class is to be used from that thread only. release() silences the job at once and
 * leaves its thread to Stopped, which joins it later.
 */
#include "device/download.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <thread>

#include "base/csv.h"
#include "base/files.h"
#include "base/json.h"
#include "base/log.h"
#include "base/owner.h"
#include "base/text.h"
#include "device/archive.h"
#include "device/curl.h"
#include "device/digest.h"
#include "device/http.h"
#include "device/installed.h"
#include "device/mailbox.h"

namespace fs = std::filesystem;

namespace {

// For one transfer, see progress(), which applies it even where the server names no length.
constexpr uint64_t kLargestPackage = 2ull << 30;
constexpr long kStalled = 30;  // seconds without a byte worth the name

using OpenFile = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;

}  // namespace

// A negative size becomes 0, which install() takes for unknown. The digest is put in small letters
// because it is compared as text with the output of sha256_of_file.
PackageFile read_package_file(const CsvRow& row, std::string_view address) {
    return {.url = row.text(address),
            .sha256 = lower(row.text("Sha256")),
            .size = static_cast<uint64_t>(std::max<int64_t>(row.big("Size"), 0))};
}

// Takes the description of an event, or else a bare address or name, which is used as it is.
std::string package_of(const std::string& description) {
    const auto read = Json::parse(description);
    return getfilename(read && read->has("Files") ? (*read)["Files"].text() : description);
}

/// What the worker and the main thread share. The worker holds it too, so it outlives whoever ends first.
struct JexDwnResThrd::Job : std::enable_shared_from_this<Job> {
    Handler handler;  // the main thread's own
    // stopped goes from the main thread to the worker, done the other way.
    std::atomic<bool> stopped = false, done = false;
    Mailbox& news = mailbox();
    // A random name keeps a stopped job that is still winding down apart from the one that follows
    // it.
    const fs::path aside = downloads_folder() / random_digits(8);
    std::thread thread;

    void tell(int event, int value, const Json& description = {}) {
        news.post([job = shared_from_this(), event, value, text = description.is_null() ? "" : description.dump()] {
            // Comes before the check for a stop: the package is installed by now, whether or not
            // somebody still listens.
            if (event == VALT_REF_VERS) open_installed_packages();
            // Looked at on delivery, so news that was already in the mailbox when release() came
            // is dropped too.
            if (job->stopped || !job->handler) return;
            const Handler handler = job->handler;  // it may release the job
            handler(event, value, text);
        });
    }

    void work(const std::vector<PackageFile>& files) {
        // all_of ends at the first failure, so no higher version is installed past a missing one.
        // An empty list counts as complete.
        const bool complete = std::ranges::all_of(files, [this](const PackageFile& file) { return take(file); });
        std::error_code error;
        fs::remove_all(aside, error);
        if (!complete) return;
        tell(VALT_UNZIP_ON, 0);
        tell(VALT_DOWN_LOAD, 0);
    }

    /// Installs one package and tells how it went. False: the job ends here.
    bool take(const PackageFile& file) {
        const std::string error = install(file);
        // A stop comes back from install() as an error as well, so it is sorted out before
        // anything is logged or told as a failure.
        if (stopped) return false;
        if (error.empty()) {
            tell(VALT_REF_VERS, file.version, named(file));
        } else {
            log_line("JexDwnResThrd", {{"url", file.url}}, error);
            tell(VALT_ERR_CODE, 1, named(file));
        }
        return error.empty();
    }

    /// "" when the package is installed, else why not.
    std::string install(const PackageFile& file) {
        const Json name = named(file);
        const fs::path zip = aside / "package.zip", folder = aside / "unpacked";
        std::error_code error;
        // Removes what the package before has left, since unpack_archive wants an empty folder.
        fs::remove_all(aside, error);
        fs::create_directories(folder, error);

        tell(VALT_DOWN_LOAD, 1, name);
        if (const std::string why = fetch(file, zip); !why.empty()) return why;
        // fetch() has closed the file by now, so its length is final. This quick check spares
        // reading a wrong file through for its digest.
        if (file.size > 0 && fs::file_size(zip, error) != file.size) return "another length than the list says";
        if (!file.sha256.empty() && sha256_of_file(zip) != file.sha256) return "another content than the list says";
        tell(VALT_DOWN_PROG, 100, name);
        tell(VALT_DOWN_LOAD, 2, name);

        tell(VALT_UNZIP_ON, 1, name);
        int told = 0;
        // Tells only a higher whole percent: after 12.4, 12.9 is silent and 13.0 sends 13. The 100
        // waits until the package is installed.
        const std::string why = unpack_archive(zip, folder, [&](double percent) {
            if (const int now = static_cast<int>(percent); now > told && now < 100)
                tell(VALT_UNZ_PROG, told = now, name);
            return !stopped;
        });
        if (!why.empty()) return why;
        // The last look at stopped before the installed content changes.
        if (stopped || !install_package(folder, getfilename(file.url), file.version)) return "can't be installed";
        tell(VALT_UNZ_PROG, 100, name);
        tell(VALT_UNZIP_ON, 2, name);
        return "";
    }

    std::string fetch(const PackageFile& file, const fs::path& to) {
        if (!is_safe_address(file.url)) return "only https";
        const OpenFile out(std::fopen(to.c_str(), "wb"), std::fclose);
        if (!out) return "can't be written";
        const Curl curl = open_curl(file.url);
        // Starts percent and clock afresh for each package.
        fetched = {.file = &file};
        // No write function is set, so libcurl's own writes to this FILE.
        curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, out.get());
        // Otherwise the page that comes with a 404 would be stored as the package.
        curl_easy_setopt(curl.get(), CURLOPT_FAILONERROR, 1L);
        // Together with the next option: under 10 bytes a second for 30 seconds ends the transfer.
        // There is no limit on the whole time, so a large package may take long.
        curl_easy_setopt(curl.get(), CURLOPT_LOW_SPEED_TIME, kStalled);
        curl_easy_setopt(curl.get(), CURLOPT_LOW_SPEED_LIMIT, 10L);
        curl_easy_setopt(curl.get(), CURLOPT_NOPROGRESS, 0L);
        curl_easy_setopt(curl.get(), CURLOPT_XFERINFODATA, this);
        curl_easy_setopt(curl.get(), CURLOPT_XFERINFOFUNCTION, progress);
        const CURLcode result = curl_easy_perform(curl.get());
        if (result != CURLE_OK) return curl_easy_strerror(result);
        // Flushed here because the result of the later fclose is lost.
        return std::fflush(out.get()) == 0 ? "" : "disk full";
    }

    // Called by libcurl on the worker's thread; anything but 0 aborts the transfer, which is how a
    // stop takes effect. While the length is unknown total is 0: then the bytes so far are held
    // against the limit, and no percent is told. 50 of 200 bytes give 25.
    static int progress(void* own, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
        Job& job = *static_cast<Job*>(own);
        if (job.stopped || static_cast<uint64_t>(std::max(total, now)) > kLargestPackage) return 1;
        const int percent = total > 0 ? static_cast<int>(100 * now / total) : 0;
        if (percent > job.fetched.told && percent < 100) {
            job.fetched.told = percent;
            const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - job.fetched.since;
            Json description = named(*job.fetched.file);
            // Average speed since the start, in bytes per second; the 0.001 keeps a first call
            // from dividing by zero.
            description.set("CurSpd", static_cast<int64_t>(static_cast<double>(now) / std::max(passed.count(), 0.001)));
            description.set("DownSz", static_cast<int64_t>(now));
            description.set("TotalSz", static_cast<int64_t>(total));
            job.tell(VALT_DOWN_PROG, percent, description);
        }
        return 0;
    }

    static Json named(const PackageFile& file) { return Json::Fields{{"Files", getfilename(file.url) + ".zip"}}; }

    struct Fetched {
        const PackageFile* file = nullptr;
        int told = 0;
        std::chrono::steady_clock::time_point since = std::chrono::steady_clock::now();
    } fetched;
};

/// Jobs that were told to stop and may need a moment to notice: no frame waits for them, only the client's end does.
struct JexDwnResThrd::Stopped {
    std::vector<std::shared_ptr<Job>> jobs;

    void add(std::shared_ptr<Job> job) {
        // done is the last thing a worker sets, so this join hardly waits. It must come before the
        // erasing, as destroying a joinable thread ends the program.
        std::erase_if(jobs, [](const auto& one) { return one->done && (one->thread.join(), true); });
        jobs.push_back(std::move(job));
    }
    ~Stopped() {
        for (const auto& job : jobs) job->thread.join();
    }
};

JexDwnResThrd::JexDwnResThrd() : job_(std::make_shared<Job>()) {}

void JexDwnResThrd::AttachHandler(Handler handler) {
    if (job_) job_->handler = std::move(handler);
}

void JexDwnResThrd::StartDownLoad() {
    // A thread that has finished stays joinable until joined, so one object runs its job only
    // once.
    if (!job_ || job_->thread.joinable()) return;
    // Versions 3, 0, 2, 0 become 0, 0, 2, 3; equal ones keep the order in which they were added.
    std::ranges::stable_sort(files_, {}, &PackageFile::version);
    // The plain pointer is enough: job_, and after it Stopped, keep the job until the thread is
    // joined. The list is copied, so later additions don't reach the worker.
    job_->thread = std::thread([job = job_.get(), files = files_] {
        job->work(files);
        job->done = true;
    });
}

void JexDwnResThrd::release() {
    // Emptied first, so a second release(), such as the destructor's, finds nothing to do.
    const auto job = std::exchange(job_, nullptr);
    if (!job) return;
    job->stopped = true;
    if (job->thread.joinable()) app().get<Stopped>().add(job);
}
