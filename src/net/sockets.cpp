#define ASIO_STANDALONE
#define ASIO_NO_DEPRECATED
#include "net/sockets.h"

#include <netinet/tcp.h>

#include <asio.hpp>
#include <asio/ssl.hpp>
#include <deque>
#include <mutex>
#include <thread>

#include "base/log.h"

using asio::ip::tcp;

namespace {

/// The thread that all sockets share.
class Worker {
public:
    explicit Worker(const SocketTrust& trust) : tls(asio::ssl::context::tls_client) {
        asio::error_code error;
        if (!trust.extra_certificates.empty()) {
            tls.add_certificate_authority(asio::buffer(trust.extra_certificates), error);
            if (error) log_line("Sockets", {{"error", error.message()}}, "certificates");
        }
        // The system's are many, and reading them takes longer than a frame.
        asio::post(io, [this] {
            asio::error_code error;
            tls.set_default_verify_paths(error);
            if (error) log_line("Sockets", {{"error", error.message()}}, "the system's certificates");
        });
        thread_ = std::thread([this] { io.run(); });
    }
    ~Worker() {
        stay_.reset();
        io.stop();
        thread_.join();
    }

    asio::io_context io{1};
    asio::ssl::context tls;

private:
    asio::executor_work_guard<asio::io_context::executor_type> stay_{io.get_executor()};
    std::thread thread_;
};

/// One socket. It lives on the worker; only its news cross over.
class Line : public std::enable_shared_from_this<Line> {
public:
    Line(Worker& worker, bool plain) : resolver_(worker.io), socket_(worker.io, worker.tls), plain_(plain) {}

    void dial(const std::string& host, int port) {
        resolver_.async_resolve(host, std::to_string(port), [self = shared_from_this(), host](auto error, auto found) {
            if (error) return self->end(error);
            asio::async_connect(self->socket_.next_layer(), found,
                                [self, host](auto error, const auto&) { self->connected(error, host); });
        });
    }

    void hang_up() {
        quiet_ = true;
        end(asio::error::operation_aborted);
    }

    // From the main thread. Packets wait between the two threads, so that those which haven't left can be taken back.

    std::vector<WireNews> take_news() {
        const std::scoped_lock lock(mutex_);
        return std::exchange(news_, {});
    }
    void add(Packet packet) {
        const std::scoped_lock lock(mutex_);
        waiting_.push_back(std::move(packet));
    }
    std::vector<Packet> take_unsent() {
        const std::scoped_lock lock(mutex_);
        const std::deque<Packet> unsent = std::exchange(waiting_, {});
        return {unsent.begin(), unsent.end()};
    }

    /// Sends the next packet, unless one is on its way: its end calls this again.
    void write() {
        if (!open_ || ended_ || !writing_.empty()) return;
        if (const std::scoped_lock lock(mutex_); !waiting_.empty()) {
            writing_ = write_packet(waiting_.front());
            waiting_.pop_front();
        }
        if (writing_.empty()) return;
        const auto done = [self = shared_from_this()](asio::error_code error, size_t) {
            self->writing_.clear();
            if (error) return self->end(error);
            self->write();
        };
        if (plain_) {
            asio::async_write(socket_.next_layer(), asio::buffer(writing_), done);
        } else {
            asio::async_write(socket_, asio::buffer(writing_), done);
        }
    }

private:
    void connected(asio::error_code error, const std::string& host) {
        if (error) return end(error);
        auto& socket = socket_.next_layer();
        socket.set_option(tcp::no_delay(true), error);
#ifdef TCP_USER_TIMEOUT
        constexpr unsigned kSilence = 10'000;  // milliseconds that sent data may wait for the other side's word
        ::setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_USER_TIMEOUT, &kSilence, sizeof kSilence);
#endif
        if (plain_) return open();
        SSL_set_tlsext_host_name(socket_.native_handle(), host.c_str());
        socket_.set_verify_mode(asio::ssl::verify_peer);
        socket_.set_verify_callback(asio::ssl::host_name_verification(host));
        socket_.async_handshake(asio::ssl::stream_base::client, [self = shared_from_this()](auto error) {
            if (error) return self->end(error);
            self->open();
        });
    }

    void open() {
        if (ended_) return;
        open_ = true;
        tell({.kind = WireNews::Connected});
        read();
        write();
    }

    void read() {
        const auto done = [self = shared_from_this()](asio::error_code error, size_t size) {
            if (error) return self->end(error);
            self->reader_.add({self->buffer_.data(), size});
            while (auto packet = self->reader_.next()) {
                self->tell({.kind = WireNews::Received, .packet = std::move(*packet)});
            }
            if (self->reader_.broken()) return self->end(asio::error::message_size);
            self->read();
        };
        if (plain_) {
            socket_.next_layer().async_read_some(asio::buffer(buffer_), done);
        } else {
            socket_.async_read_some(asio::buffer(buffer_), done);
        }
    }

    void end(asio::error_code why) {
        if (ended_) return;
        ended_ = true;
        asio::error_code error;
        resolver_.cancel();
        socket_.next_layer().close(error);
        tell({.kind = WireNews::Lost, .text = why.message()});
    }

    void tell(WireNews news) {
        if (quiet_) return;
        const std::scoped_lock lock(mutex_);
        news_.push_back(std::move(news));
    }

    tcp::resolver resolver_;
    asio::ssl::stream<tcp::socket> socket_;
    const bool plain_;
    bool open_ = false, ended_ = false, quiet_ = false;
    std::array<char, 16 << 10> buffer_;
    PacketReader reader_;
    std::string writing_;

    std::mutex mutex_;  // of what both threads touch
    std::vector<WireNews> news_;
    std::deque<Packet> waiting_;
};

class Socket : public Wire {
public:
    Socket(std::shared_ptr<Worker> worker, const std::string& host, int port, bool plain)
        : worker_(std::move(worker)), line_(std::make_shared<Line>(*worker_, plain)) {
        asio::post(worker_->io, [line = line_, host, port] { line->dial(host, port); });
    }
    ~Socket() override {
        asio::post(worker_->io, [line = line_] { line->hang_up(); });
    }

    void send(Packet packet) override {
        line_->add(std::move(packet));
        asio::post(worker_->io, [line = line_] { line->write(); });
    }
    std::vector<WireNews> take_news() override { return line_->take_news(); }
    std::vector<Packet> take_unsent() override { return line_->take_unsent(); }

private:
    std::shared_ptr<Worker> worker_;
    std::shared_ptr<Line> line_;
};

}  // namespace

bool is_loopback(const std::string& host) {
    asio::error_code error;
    const auto address = asio::ip::make_address(host, error);
    return error ? host == "localhost" : address.is_loopback();
}

Dialer socket_dialer(SocketTrust trust) {
    // Connections copy the dialer; they share its thread, which starts with the first call.
    const auto worker = std::make_shared<std::shared_ptr<Worker>>();
    return [trust = std::move(trust), worker](const std::string& host, int port) {
        if (!*worker) *worker = std::make_shared<Worker>(trust);
        return std::make_unique<Socket>(*worker, host, port, trust.plain_to_loopback && is_loopback(host));
    };
}
