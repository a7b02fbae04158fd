/*
 * Sends requests from one worker thread with curl's multi interface and answers them through the
 * mailbox. start_call counts a Call and queues it; the worker makes a Transfer of it, finish()
 * posts the reply, and tell() counts down and runs the callback. Only waiting_ and ended_ cross
 * between the threads under the mutex; the transfers belong to the worker. The count has no lock,
 * so requests are to be sent from the thread that empties the mailbox. open_curl and
 * is_safe_address serve the package downloads too.
 */
#include "device/http.h"

#include <curl/curl.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <map>
#include <mutex>
#include <thread>

#include "base/log.h"
#include "base/owner.h"
#include "base/text.h"
#include "device/curl.h"
#include "device/mailbox.h"

namespace {

// 67,108,864 bytes; a longer reply fails as a whole.
constexpr size_t kLargestReply = 64 << 20;
constexpr std::chrono::milliseconds kLastWords{500};  // how long the client's end waits for its reports

struct Call : Subscription::Slot {
    HttpRequest request;
    std::function<void(const HttpReply&)> callback;
    bool report = false;  // nobody waits for it, and still it should get there
    // Frees what the callback has captured without waiting for the transfer to end.
    void drop() override { callback = nullptr; }
};

struct UnderWay {
    int calls = 0;
};

/// Once, and the request is over before: its callback may send the next one in its place.
void tell(Call& call, const HttpReply& reply) {
    // Counted down even where nobody listens any more, or the count would never return to zero.
    --app().get<UnderWay>().calls;
    if (!call.alive) return;
    // Moved to a local, so that a drop() can't destroy the function before or while it runs.
    const auto callback = std::move(call.callback);
    call.end();
    if (callback) callback(reply);
}

/// Without its form, which names the device.
std::string address_of(const HttpRequest& request) { return request.url.substr(0, request.url.find('?')); }

/// Whoever runs a server of his own reads here why nobody comes.
bool is_about_certificate(CURLcode result) {
    return result == CURLE_PEER_FAILED_VERIFICATION || result == CURLE_SSL_CACERT_BADFILE;
}

/// One request on its way.
struct Transfer {
    explicit Transfer(std::shared_ptr<Call> made) : call(std::move(made)), curl(open_curl(call->request.url)) {
        const HttpRequest& request = call->request;
        for (const std::string& header : request.headers) headers = curl_slist_append(headers, header.c_str());
        curl_easy_setopt(curl.get(), CURLOPT_HTTPHEADER, headers);
        // Limits the whole transfer, connecting included: 1.5 seconds become 1500.
        curl_easy_setopt(curl.get(), CURLOPT_TIMEOUT_MS, static_cast<long>(request.seconds * 1000));
        if (request.post) {
            // With the length given, a body may contain null bytes. libcurl doesn't copy the body,
            // so it has to stay unchanged in the Call, which this Transfer keeps alive.
            curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDSIZE, static_cast<long>(request.body.size()));
            curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDS, request.body.c_str());
        }
        curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, this);
        curl_easy_setopt(curl.get(), CURLOPT_WRITEFUNCTION, take);
    }
    // libcurl only borrows the list, so it is kept as long as the transfer.
    ~Transfer() { curl_slist_free_all(headers); }
    Transfer(const Transfer&) = delete;

    static size_t take(char* bytes, size_t, size_t size, void* own) {
        std::string& body = static_cast<Transfer*>(own)->reply.body;
        // Taking fewer bytes than offered makes libcurl fail the transfer, and finish() then
        // reports status 0 with no body.
        if (body.size() + size > kLargestReply) return 0;
        body.append(bytes, size);
        return size;
    }

    // Must stay ahead of curl, whose initialisation reads the address from it.
    std::shared_ptr<Call> call;
    Curl curl;
    curl_slist* headers = nullptr;
    HttpReply reply;
};

/// The thread that all requests share.
class HttpWorker {
public:
    HttpWorker() : mailbox_(mailbox()), multi_(curl_multi_init()), thread_([this] { work(); }) {}
    ~HttpWorker() {
        {
            const std::scoped_lock lock(mutex_);
            ended_ = true;
        }
        // Gets the worker out of curl_multi_poll, which could otherwise sleep for up to a second.
        curl_multi_wakeup(multi_);
        thread_.join();
        // After the join the transfers belong to this thread. Each handle has to leave the multi
        // handle before it is destroyed. Calls that are still running get no reply.
        for (const auto& [curl, transfer] : running_) curl_multi_remove_handle(multi_, curl);
        running_.clear();
        curl_multi_cleanup(multi_);
    }

    void start(std::shared_ptr<Call> call) {
        {
            const std::scoped_lock lock(mutex_);
            waiting_.push_back(std::move(call));
        }
        curl_multi_wakeup(multi_);
    }

private:
    // Alternates between taking new calls and moving the running ones on. The last take_new()
    // still adds what was waiting, so a report sent just before the end gets its chance: up to 500
    // milliseconds, in steps of at most 5. Other requests don't prolong the end.
    void work() {
        while (take_new()) go_on(1000);
        const auto end = std::chrono::steady_clock::now() + kLastWords;
        const auto is_report = [](const auto& running) { return running.second->call->report; };
        while (std::ranges::any_of(running_, is_report) && std::chrono::steady_clock::now() < end) go_on(5);
    }

    void go_on(int most_milliseconds) {
        int running = 0;
        curl_multi_perform(multi_, &running);
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
            // The message doesn't outlive the removal of its handle in finish(), so its fields are
            // passed by value.
            if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
        }
        // Sleeps until a socket stirs, start() or the destructor wakes it, or the time is up.
        curl_multi_poll(multi_, nullptr, 0, most_milliseconds, nullptr);
    }

    /// False when these were the last.
    bool take_new() {
        std::vector<std::shared_ptr<Call>> calls;
        bool ended = false;
        {
            const std::scoped_lock lock(mutex_);
            ended = ended_;
            // Swapped out under the lock, so the handles are made without holding up start().
            calls = std::exchange(waiting_, {});
        }
        for (auto& call : calls) {
            auto transfer = std::make_unique<Transfer>(std::move(call));
            CURL* curl = transfer->curl.get();
            curl_multi_add_handle(multi_, curl);
            running_[curl] = std::move(transfer);
        }
        return !ended;
    }

    void finish(CURL* curl, CURLcode result) {
        curl_multi_remove_handle(multi_, curl);
        // The node owns the Transfer until this method returns, so its handle is cleaned up only
        // after it has left the multi handle.
        auto node = running_.extract(curl);
        Transfer& transfer = *node.mapped();
        long status = 0;
        // Status 0 stands for any failed transfer. An answer such as 404 is no failure here and
        // keeps its status and body.
        if (result == CURLE_OK) curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        transfer.reply.status = static_cast<int>(status);
        // Half a body isn't passed on.
        if (status == 0) transfer.reply.body.clear();
        mailbox_.post([call = std::move(transfer.call), reply = std::move(transfer.reply), result] {
            if (is_about_certificate(result))
                log_line("Http", {{"url", address_of(call->request)}}, curl_easy_strerror(result));
            tell(*call, reply);
        });
    }

    Mailbox& mailbox_;
    CURLM* multi_;
    std::mutex mutex_;
    std::vector<std::shared_ptr<Call>> waiting_;
    bool ended_ = false;
    std::map<CURL*, std::unique_ptr<Transfer>> running_;  // the worker's own
    // Must stay the last member: the thread starts during construction and uses the others at
    // once.
    std::thread thread_;
};

std::shared_ptr<Call> start_call(HttpRequest request, std::function<void(const HttpReply&)> callback) {
    // Both branches below end in tell(), which takes this back.
    ++app().get<UnderWay>().calls;
    auto call = std::make_shared<Call>();
    // Has to be read before the callback is moved away.
    call->report = !callback;
    call->callback = std::move(callback);
    if (is_safe_address(request.url)) {
        call->request = std::move(request);
        app().get<HttpWorker>().start(call);
    } else {
        log_line("Http", {{"url", address_of(request)}}, "only https");
        // A refusal takes the mailbox like any reply, with status 0, instead of calling back from
        // inside this function.
        mailbox().post([call] { tell(*call, {}); });
    }
    return call;
}

struct Address {
    std::string scheme, host;
    bool is_own_machine() const { return host == "localhost" || host == "127.0.0.1" || host == "[::1]"; }
};

/// Both in small letters; "" where it is no address.
Address read_address(const std::string& url) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
    // Read by the same library that makes the transfer, so both agree on which part is the host.
    // An address without a scheme fails here.
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK) return {};
    const auto part = [&](CURLUPart which) {
        char* text = nullptr;
        curl_url_get(parts.get(), which, &text, 0);
        const std::string copy = text ? text : "";
        curl_free(text);
        return lower(copy);
    };
    return {part(CURLUPART_SCHEME), part(CURLUPART_HOST)};
}

}  // namespace

Curl open_curl(const std::string& url) {
    // A static is initialised once even when the download thread and the request thread arrive
    // together.
    static const bool ready = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    Curl curl(ready ? curl_easy_init() : nullptr);
    curl_easy_setopt(curl.get(), CURLOPT_URL, url.c_str());
    // Keeps libcurl from using signals for its timeouts, which don't suit a program with several
    // threads.
    curl_easy_setopt(curl.get(), CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_MAXREDIRS, 5L);
    // Where a safe address leads on to is safe too: never from https to something else.
    curl_easy_setopt(curl.get(), CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl.get(), CURLOPT_REDIR_PROTOCOLS_STR, "https");
    // The lines to the game's servers believe it as well.
    if (const char* certificates = std::getenv("SSL_CERT_FILE"))
        curl_easy_setopt(curl.get(), CURLOPT_CAINFO, certificates);
    // What is said to one's own machine, in plain text, doesn't leave it for the proxy that others are reached by.
    if (read_address(url).is_own_machine()) curl_easy_setopt(curl.get(), CURLOPT_PROXY, "");
    return curl;
}

bool is_safe_address(const std::string& url) {
    // An unreadable address has an empty scheme and so is refused.
    const Address address = read_address(url);
    return address.scheme == "https" || (address.scheme == "http" && address.is_own_machine());
}

Subscription send_http(HttpRequest request, std::function<void(const HttpReply&)> callback) {
    return Subscription(start_call(std::move(request), std::move(callback)));
}

// The missing callback is what marks the call as a report.
void send_and_forget(HttpRequest request) { start_call(std::move(request), nullptr); }

// Includes calls whose reply still waits in the mailbox.
int http_requests_under_way() { return app().get<UnderWay>().calls; }
