#define ASIO_STANDALONE
#define ASIO_NO_DEPRECATED
#include "standin/listener.h"

#include <asio.hpp>
#include <asio/ssl.hpp>
#include <optional>

#include "standin/certificate.h"

using asio::ip::tcp;
using TlsSocket = asio::ssl::stream<tcp::socket>;

namespace {

/// One client from outside. Inside the program it is a line like any other.
class Visitor : public std::enable_shared_from_this<Visitor> {
public:
    Visitor(tcp::socket socket, asio::ssl::context& tls, bool plain, std::unique_ptr<Wire> line)
        : socket_(std::move(socket), tls), line_(std::move(line)), plain_(plain) {}

    void start() {
        if (plain_) return read();
        socket_.async_handshake(asio::ssl::stream_base::server, [self = shared_from_this()](auto error) {
            if (error) return self->close();
            self->read();
        });
    }

    /// False when this client is gone.
    bool poll() {
        if (!open_) return false;
        for (WireNews& news : line_->take_news()) {
            if (news.kind == WireNews::Lost) close();
            if (news.kind == WireNews::Received) out_ += write_packet(news.packet);
        }
        if (ready_ && writing_.empty() && !out_.empty()) write();
        return open_;
    }

    void close() {
        open_ = false;
        asio::error_code error;
        socket_.next_layer().close(error);
    }

private:
    void read() {
        ready_ = true;
        on_stream([&](auto& stream) {
            stream.async_read_some(asio::buffer(buffer_), [self = shared_from_this()](auto error, size_t size) {
                if (error) return self->close();
                self->reader_.add({self->buffer_.data(), size});
                while (auto packet = self->reader_.next()) self->line_->send(std::move(*packet));
                self->read();
            });
        });
    }

    void write() {
        writing_ = std::exchange(out_, {});
        on_stream([&](auto& stream) {
            asio::async_write(stream, asio::buffer(writing_), [self = shared_from_this()](auto error, size_t) {
                self->writing_.clear();
                if (error) self->close();
            });
        });
    }

    template <class Use>
    void on_stream(Use use) {
        if (plain_) {
            use(socket_.next_layer());
        } else {
            use(socket_);
        }
    }

    TlsSocket socket_;
    std::unique_ptr<Wire> line_;
    const bool plain_;
    bool open_ = true, ready_ = false;
    std::array<char, 16 << 10> buffer_;
    PacketReader reader_;
    std::string out_, writing_;
};

}  // namespace

struct Listener::Inside {
    Inside(StandIn& servers, int port, bool plain)
        : dial(servers.dialer()),
          plain(plain),
          acceptor(io, tcp::endpoint(asio::ip::address_v4::loopback(), static_cast<uint16_t>(port))) {
        if (!plain) {
            identity = make_certificate();
            tls.use_certificate(asio::buffer(identity.certificate), asio::ssl::context::pem);
            tls.use_private_key(asio::buffer(identity.key), asio::ssl::context::pem);
        }
        accept();
    }

    void accept() {
        acceptor.async_accept([this](auto error, tcp::socket socket) {
            if (error) return;
            visitors.push_back(std::make_shared<Visitor>(std::move(socket), tls, plain, dial("", 0)));
            visitors.back()->start();
            accept();
        });
    }

    Dialer dial;
    const bool plain;
    Certificate identity;
    asio::io_context io{1};
    asio::ssl::context tls{asio::ssl::context::tls_server};
    tcp::acceptor acceptor;
    std::vector<std::shared_ptr<Visitor>> visitors;
};

Listener::Listener(StandIn& servers, int port, Lines lines)
    : inside_(std::make_unique<Inside>(servers, port, lines == Lines::Plain)) {}

Listener::~Listener() = default;

int Listener::port() const { return inside_->acceptor.local_endpoint().port(); }
const std::string& Listener::certificate() const { return inside_->identity.certificate; }

void Listener::poll() {
    inside_->io.poll();
    std::erase_if(inside_->visitors, [](const auto& visitor) { return !visitor->poll(); });
}
