/*
 * A small server on a loopback port that speaks HTTP and, after an upgrade, the hub's JSON
 * protocol over a websocket, with TLS if it was given a name to certify. One thread accepts, and
 * each connection gets a thread of its own that runs Serve and, for a hub, ServeHub. Tests script
 * it and read its records from their own thread, so replies, records and the list of streams are
 * shared under one mutex. The destructor depends on its order: stop accepting, cut the
 * connections, release held replies, then join.
 */
#include "tests/backend/client/Peer.h"

#include "base/Text.h"

#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <openssl/pem.h>
#include <openssl/ssl.h>

#include <condition_variable>
#include <csignal>
#include <list>
#include <thread>

namespace peer {

namespace beast = boost::beast;
using Error = beast::error_code;

/// A blocking socket, with TLS or without, as a stream for Beast.
struct Stream {
    using executor_type = boost::asio::any_io_executor;

    int socket;
    // Beast asks a stream for an executor. This context supplies one and is never run, as the
    // input and output here block.
    boost::asio::io_context& unused;
    SSL* tls = nullptr;
    // Set when the first websocket message arrives, so Send and Hubs pass over connections that
    // have not got that far.
    bool isHub = false;

    executor_type get_executor() { return unused.get_executor(); }
    bool Write(std::string_view bytes) const
    {
        return (tls ? SSL_write(tls, bytes.data(), bytes.size()) : send(socket, bytes.data(), bytes.size(), 0)) > 0;
    }
    /// By hand, as another thread may be reading.
    void WriteFrame(const std::string& text) const
    {
        // Lengths below 126 fit in the second byte. There 126 announces two length bytes and 127
        // announces eight, high byte first. A text of 300 bytes gets the head 82 7E 01 2C.
        const int lengthBytes = text.size() < 126 ? 0 : text.size() < 65536 ? 2 : 8;
        std::string head = {'\x82', static_cast<char>(lengthBytes == 0 ? text.size() : lengthBytes == 2 ? 126 : 127)};
        for (int i = lengthBytes - 1; i >= 0; --i) head += static_cast<char>(text.size() >> 8 * i);
        Write(head + text);
    }
    template<class Buffers> size_t read_some(const Buffers& buffers, Error& error)
    {
        // Fills only the first buffer, which read_some may do, since its caller asks again for the
        // rest.
        const boost::asio::mutable_buffer room = *boost::asio::buffer_sequence_begin(buffers);
        const ssize_t size = tls ? SSL_read(tls, room.data(), room.size()) : recv(socket, room.data(), room.size(), 0);
        error = size > 0 ? Error() : boost::asio::error::eof;
        return std::max<ssize_t>(size, 0);
    }
    template<class Buffers> size_t write_some(const Buffers& buffers, Error& error)
    {
        // Gathers the pieces, so that they leave in a single write.
        std::string bytes(boost::asio::buffer_size(buffers), 0);
        boost::asio::buffer_copy(boost::asio::buffer(bytes), buffers);
        error = Write(bytes) ? Error() : boost::asio::error::broken_pipe;
        return error ? 0 : bytes.size();
    }
    // Beast's check of the stream type wants the forms without an error code as well. They need no
    // body because nothing calls them.
    template<class Buffers> size_t read_some(const Buffers&);
    template<class Buffers> size_t write_some(const Buffers&);
    friend void teardown(beast::role_type, Stream& stream, Error&) { shutdown(stream.socket, SHUT_RDWR); }
};

} // namespace peer

struct Peer::Inside {
    using Message = peer::beast::http::request<peer::beast::http::string_body>;

    // Makes a certificate signed with its own key. Once tls is set, Accept expects TLS on each
    // connection.
    void Certify(const std::string& name)
    {
        EVP_PKEY* key = EVP_EC_gen("P-256");
        certificate.reset(X509_new());
        X509* own = certificate.get();
        X509_NAME_add_entry_by_txt(X509_get_subject_name(own), "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>(name.c_str()),
                                   -1, -1, 0);
        X509_set_issuer_name(own, X509_get_subject_name(own));
        // Valid from an hour ago to an hour ahead by the system's time, which the tests' frozen
        // Clock does not affect.
        X509_gmtime_adj(X509_getm_notBefore(own), -3600);
        X509_gmtime_adj(X509_getm_notAfter(own), 3600);
        X509_set_pubkey(own, key);
        X509_sign(own, key, EVP_sha256());
        tls.reset(SSL_CTX_new(TLS_server_method()));
        SSL_CTX_use_certificate(tls.get(), own);
        SSL_CTX_use_PrivateKey(tls.get(), key);
        // The certificate and the context hold their own references to the key.
        EVP_PKEY_free(key);
    }
    void Accept()
    {
        for (int socket; (socket = accept(listener, nullptr, nullptr)) >= 0;) {
            const int yes = 1;
            setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
            const std::lock_guard lock(mutex);
            // The streams are in a list because each thread keeps an iterator to its own while
            // others come and go. The TLS handshake happens on the new thread, so a slow client
            // does not hold up the next one.
            threads.emplace_back([this, stream = streams.insert(streams.end(), {socket, unused})] {
                if (tls) SSL_set_fd(stream->tls = SSL_new(tls.get()), stream->socket);
                if (!tls || SSL_accept(stream->tls) > 0) Serve(*stream);
                // Closing and erasing under one lock keeps Send and HangUp from using a descriptor
                // that is already closed.
                const std::lock_guard lock(mutex);
                SSL_free(stream->tls);
                close(stream->socket);
                streams.erase(stream);
            });
        }
    }
    void Serve(peer::Stream& stream)
    {
        // Kept across requests, as a read may already take in the start of the next one.
        peer::beast::flat_buffer buffer;
        for (peer::Error error;;) {
            Message message;
            peer::beast::http::read(stream, buffer, message, error);
            if (error) return;
            Request request{std::string(message.method_string()), std::string(message.target()), message.body()};
            for (const auto& field : message)
                request.headers[ToLowerAscii(std::string(field.name_string()))] = std::string(field.value());
            std::unique_lock lock(mutex);
            requests.push_back(request);
            // ServeHub takes the mutex itself, so it must be released first.
            if (request.headers.contains("upgrade")) return lock.unlock(), ServeHub(stream, message);

            const std::string path = Split(request.target, '?')[0];
            // The request is already recorded, so a test can see it while its reply is held. The
            // wait ends when Answer sets a reply that is not held, or when the destructor clears
            // the table.
            changed.wait(lock, [&] { return !replies.contains(path) || !replies[path].isHeld; });
            Reply reply;
            if (replies.contains(path))
                reply = replies[path];
            else if (path == "/gamehub/negotiate")
                reply.body = R"({"connectionId":"id-)" + std::to_string(++negotiations) + R"(","connectionToken":"a b&c"})";
            // A reply that brings its own headers gets no Content-Length added, so a test can send
            // one that is wrong or leave it out.
            if (reply.headers.empty()) reply.headers = "Content-Length: " + std::to_string(reply.body.size()) + "\r\n";
            stream.Write("HTTP/1.1 " + reply.status + "\r\n" + reply.headers + "\r\n" + reply.body);
        }
    }
    void ServeHub(peer::Stream& stream, const Message& upgrade)
    {
        peer::Error error;
        peer::beast::websocket::stream<peer::Stream&, false> hub(stream);
        hub.accept(upgrade, error);
        while (!error) {
            peer::beast::flat_buffer buffer;
            hub.read(buffer, error);
            if (error) return;
            const std::string text(static_cast<const char*>(buffer.data().data()), buffer.size());
            const std::lock_guard lock(mutex);
            // The first message is the handshake. Only the expected text is greeted, but the
            // stream counts as a hub either way.
            if (!std::exchange(stream.isHub, true)) {
                if (text == "{\"protocol\":\"json\",\"version\":1}\x1E") stream.WriteFrame(greeting);
                continue;
            }
            messages.push_back(text.substr(0, text.find('\x1E')));
            // Splitting {"type":1,"invocationId":"7",... at the quotes puts invocationId at index
            // 3 and 7 at index 5. A message like {"type":6} gives three pieces, so it is recorded
            // but not answered.
            const auto pieces = Split(text, '"');
            if (!result.empty() && pieces.size() > 5 && pieces[3] == "invocationId")
                stream.WriteFrame(R"({"type":3,"invocationId":")" + pieces[5] + R"(","result":)" + result + "}\x1E");
        }
    }

    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    // Port 0 lets the system choose. The constructor then reads the chosen port back into this
    // field.
    sockaddr_in place{AF_INET, 0, {htonl(INADDR_LOOPBACK)}};
    std::unique_ptr<X509, decltype(&X509_free)> certificate{nullptr, X509_free};
    std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> tls{nullptr, SSL_CTX_free};
    boost::asio::io_context unused;
    boost::asio::steady_timer early{unused}; // opens now the files that the first hub would, for tests that count them
    std::thread acceptor;

    std::mutex mutex;
    std::condition_variable changed;
    std::vector<std::thread> threads;
    std::list<peer::Stream> streams;
    std::map<std::string, Reply> replies;
    std::string greeting = "{}\x1E", result;
    int negotiations = 0;
    std::vector<Request> requests;
    std::vector<std::string> messages;
};

Peer::Peer(const std::string& certifiedName) : inside(std::make_unique<Inside>())
{
    // Writing to a connection the client has closed would otherwise end the whole test process.
    std::signal(SIGPIPE, SIG_IGN);
    if (!certifiedName.empty()) inside->Certify(certifiedName);
    auto* address = reinterpret_cast<sockaddr*>(&inside->place);
    socklen_t size = sizeof inside->place;
    if (bind(inside->listener, address, size) || listen(inside->listener, SOMAXCONN) ||
        getsockname(inside->listener, address, &size))
        throw std::runtime_error("No port for the peer");
    inside->acceptor = std::thread([this] { inside->Accept(); });
}

Peer::~Peer()
{
    // Wakes the blocked accept, which then fails and ends its loop. After the join no new streams
    // or threads can appear.
    shutdown(inside->listener, SHUT_RDWR);
    inside->acceptor.join();
    HangUp();
    {
        const std::lock_guard lock(inside->mutex);
        // Together with the notice below, this lets threads that wait on a held reply go on, so
        // that they can be joined.
        inside->replies.clear();
    }
    inside->changed.notify_all();
    for (std::thread& thread : inside->threads) thread.join();
    close(inside->listener);
}

uint16_t Peer::Port() const { return ntohs(inside->place.sin_port); }

std::string Peer::CertificateText() const
{
    const std::unique_ptr<BIO, decltype(&BIO_free)> memory(BIO_new(BIO_s_mem()), BIO_free);
    PEM_write_bio_X509(memory.get(), inside->certificate.get());
    char* text = nullptr;
    const size_t size = BIO_get_mem_data(memory.get(), &text);
    // Copies the text, which belongs to the BIO and goes away with it.
    return {text, size};
}

void Peer::Answer(const std::string& path, Reply reply)
{
    const std::lock_guard lock(inside->mutex);
    inside->replies[path] = std::move(reply);
    inside->changed.notify_all();
}

void Peer::Greet(std::string frame)
{
    const std::lock_guard lock(inside->mutex);
    inside->greeting = std::move(frame);
}

void Peer::AnswerCalls(std::string result)
{
    const std::lock_guard lock(inside->mutex);
    inside->result = std::move(result);
}

void Peer::Send(const std::string& frame)
{
    // Answers to calls are written under the same lock, so their frames and this one cannot mix.
    const std::lock_guard lock(inside->mutex);
    for (const peer::Stream& stream : inside->streams)
        if (stream.isHub) stream.WriteFrame(frame);
}

void Peer::HangUp()
{
    const std::lock_guard lock(inside->mutex);
    // Only shuts the sockets down. That wakes each thread from its read, and the thread closes its
    // own descriptor.
    for (const peer::Stream& stream : inside->streams) shutdown(stream.socket, SHUT_RDWR);
}

std::vector<Peer::Request> Peer::Requests() const
{
    const std::lock_guard lock(inside->mutex);
    return inside->requests;
}

std::vector<std::string> Peer::Messages() const
{
    const std::lock_guard lock(inside->mutex);
    return inside->messages;
}

size_t Peer::Hubs() const
{
    const std::lock_guard lock(inside->mutex);
    return std::ranges::count(inside->streams, true, &peer::Stream::isHub);
}

size_t Peer::Connections() const
{
    const std::lock_guard lock(inside->mutex);
    return inside->streams.size();
}
