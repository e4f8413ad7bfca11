/*
 * Speaks HTTP and then the hub's websocket protocol over one blocking loopback connection,
 * building requests and frames by hand. Reading goes through Take, which calls Receive until
 * enough bytes are there; what arrives beyond that stays in a shared buffer for the next read. Ask
 * works only until the hub is open, since the connection carries frames from then on, and Send,
 * Call and ReadFrame only afterwards. Enter does both stages in that order.
 */
#pragma once

#include "backend/records/HubMessages.h"
#include "backend/records/Operations.h"
#include "base/Format.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <unistd.h>

/// A client that is nothing but a socket, for those who want to misbehave or to be a thousand. Everything waits; what the server
/// ends, or leaves unanswered for half a minute, throws.
class RawClient {
public:
    explicit RawClient(uint16_t port, std::string token = "") : token(std::move(token))
    {
        const sockaddr_in place{AF_INET, htons(port), {htonl(INADDR_LOOPBACK)}};
        const timeval patience{30, 0};
        const int yes = 1;
        // Makes a blocked recv give up with EAGAIN, which Receive reports as "No answer".
        setsockopt(file, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        setsockopt(file, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
        if (connect(file, reinterpret_cast<const sockaddr*>(&place), sizeof place)) throw std::runtime_error("Nobody listens");
    }
    // The destructor closes the descriptor, so a copy would close it a second time.
    RawClient(const RawClient&) = delete;
    ~RawClient() { close(file); }

    void Write(std::string_view bytes)
    {
        // MSG_NOSIGNAL turns a broken connection into an error here; otherwise SIGPIPE would end
        // the whole test program.
        if (send(file, bytes.data(), bytes.size(), MSG_NOSIGNAL) != std::ssize(bytes)) throw std::runtime_error("Closed");
    }
    /// The status line and the headers.
    std::string ReadHead()
    {
        while (unread.find("\r\n\r\n") == unread.npos) Receive();
        // The 4 takes the blank line along, so the body is next in the buffer.
        return Take(unread.find("\r\n\r\n") + 4);
    }

    /// Over HTTP. Gives the status and the body.
    std::pair<int, std::string> Ask(HttpVerb verb, std::string_view path, const std::string& body)
    {
        Write(Format("{0} /{1} HTTP/1.1\r\nAuthorization: Bearer {2}\r\nContent-Length: {3}\r\n\r\n",
                     verb == HttpVerb::Get ? "GET" : "POST", path, token, body.size()) +
              body);
        const std::string head = ReadHead();
        // Needs a length header in just this spelling: "Content-Length: 12" leaves " 12", and
        // stoul skips the space.
        return {StatusIn(head), Take(std::stoul(head.substr(head.find("Length:") + 7)))};
    }
    /// With the token. Gives the status, which is 101 when the hub is open.
    int OpenHub()
    {
        Write(Format(
            "GET /gamehub HTTP/1.1\r\nHost: here\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\n"
            "Sec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\nAuthorization: Bearer {0}\r\n\r\n",
            token));
        const int status = StatusIn(ReadHead());
        if (status != 101) return status;
        Send(HubMessages::Handshake());
        // Takes the reply to the handshake out of the way, so that later reads begin with the
        // hub's messages.
        ReadFrame();
        return status;
    }
    /// Signs in, and opens the hub on the same connection.
    void Enter(const std::string& name)
    {
        std::string ticket = name;
        // Pads or cuts to 32 characters: "Ada" gets 29 dots, and names that agree in their first
        // 32 are the same ticket.
        ticket.resize(32, '.');
        SteamLoginBindingModel login;
        login.SteamAuthTicket.emplace().Data.emplace(ticket.begin(), ticket.end());
        const std::string body = Ask(HttpVerb::Post, Operations::LoginSteam.path, ToJson(login)).second;
        const QuennoriaToken admitted = FromJson<ServerResponse<QuennoriaToken>>(body).Data.value();
        id = admitted.User->QuennoriaId;
        // Has to be set before OpenHub, which sends it in its headers.
        token = *admitted.JwtToken;
        OpenHub();
    }
    void Send(std::string_view text)
    {
        const bool isShort = text.size() < 126;
        const int lengthBytes = isShort ? 0 : text.size() <= 0xffff ? 2 : 8;
        // 0x81 is a complete text frame, 0x80 the mask bit. A length of 300 doesn't fit beside
        // that bit, so 126 stands there and the bytes 1 and 44 follow, highest first.
        std::string frame = {char(0x81), char(0x80 | (isShort ? text.size() : lengthBytes == 2 ? 126 : 127))};
        for (int place = lengthBytes; place-- > 0;) frame += char(text.size() >> 8 * place);
        Write(frame.append(4, '\0').append(text));
    }
    std::string ReadFrame()
    {
        // The first byte, with the kind of frame, is dropped, so a control frame's payload is
        // returned like a text.
        size_t length = Take(2)[1] & 0x7f;
        if (length >= 126)
            for (const uint8_t byte : Take(std::exchange(length, 0) == 126 ? 2 : 8)) length = length << 8 | byte;
        return Take(length);
    }
    bool HasUnread() const { return !unread.empty(); }
    /// The answer among the messages of a frame, if there is one.
    static std::optional<HubMessages::Message> AnswerIn(std::string_view frame)
    {
        // A frame may carry several messages, each ended by the separator. An answer is found only
        // if its type is written first.
        const size_t start = frame.find("{\"type\":3");
        if (start == frame.npos) return std::nullopt;
        return HubMessages::Read(frame.substr(start, frame.find(HubMessages::SEPARATOR, start) - start));
    }
    HubMessages::Message ReadAnswer()
    {
        // Frames without an answer are discarded, and so is whatever else shares the frame with
        // the answer.
        for (;;)
            if (auto answer = AnswerIn(ReadFrame())) return *answer;
    }
    template<class A, class R> R Call(const HubOperation<A, R>& operation, const std::type_identity_t<A>& argument)
    {
        // The id is the same for each call and isn't compared, so one call must be answered before
        // the next is sent.
        Send(HubMessages::Call("1", operation.name, argument));
        return ReadAnswer().result.value().template Read<R>();
    }

    const int file = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    Guid id;
    std::string token;

private:
    // "HTTP/1.1 200 OK" is cut to " 200 OK", from which stoi reads 200.
    static int StatusIn(const std::string& head) { return std::stoi(head.substr(head.find(' '))); }
    void Receive()
    {
        char bytes[16 << 10];
        const ssize_t size = recv(file, bytes, sizeof bytes, 0);
        if (size < 0 && errno == EAGAIN) throw std::logic_error("No answer");
        // Zero means that the server has closed its side in good order.
        if (size <= 0) throw std::runtime_error("Closed");
        unread.append(bytes, size);
    }
    std::string Take(size_t size)
    {
        while (unread.size() < size) Receive();
        std::string taken = unread.substr(0, size);
        unread.erase(0, size);
        return taken;
    }

    std::string unread;
};
