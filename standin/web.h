#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "standin/account.h"

/// The web service to play against: account login, list of servers, version file, package list, notices, orders and
/// gift codes. It works beside the main thread, on this machine only.
class WebService {
public:
    /// `login_port` is where the login server listens; inside the program any will do.
    explicit WebService(const Account& account = {}, int login_port = 1);
    ~WebService();

    std::string address() const;  // "http://127.0.0.1:…/"
    /// What the client's base configuration must say to come here, as "dororu.csv".
    std::string base_config() const;
    static const std::string& sign_key();  // made up at every start, so that the sources hold none

    /// A file that clients can fetch: "VerInf.csv", "packages/part1.zip".
    void set_file(const std::string& name, std::string content);
    /// Answers with this status instead of what was asked, until it is 0 again.
    void set_trouble(int status);
    /// What one function of the service says from now on: `set_reply("getGameUid", R"({"retCode": 2})")`. "": as usual.
    void set_reply(const std::string& function, std::string json);
    static constexpr auto kLost = "lost";  // such a reply: what was asked for is done, and nobody hears of it
    std::string last_report() const;
    /// The forms of all requests so far for one function; for a file, an empty one each time.
    std::vector<std::string> asked(const std::string& name) const;

private:
    struct Inside;
    std::unique_ptr<Inside> inside_;
};
