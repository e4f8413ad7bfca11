#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

/// Stands where a server would, on a free port: it writes down what comes and answers with the texts that it was given.
class Peer {
public:
    struct Request {
        std::string verb, target, body;
        std::map<std::string, std::string> headers; // their names in lower case
    };
    struct Reply {
        std::string body = R"({"Success":true})";
        std::string status = "200 OK";
        std::string headers; // whole lines; the length where none are given
        bool isHeld = false; // until the path gets another reply
    };

    /// With a name it speaks TLS, by a certificate for that name which it has signed itself.
    explicit Peer(const std::string& certifiedName = "");
    ~Peer();

    uint16_t Port() const;
    std::string CertificateText() const;

    /// Unless told otherwise, the n-th negotiation offers the id "id-n", and all other paths succeed.
    void Answer(const std::string& path, Reply reply);
    /// What the hub says to a handshake, in one frame.
    void Greet(std::string frame);
    /// The result for every call from now on. Without one, calls are not answered.
    void AnswerCalls(std::string result);
    /// One frame to every open hub.
    void Send(const std::string& frame);
    /// Ends all connections.
    void HangUp();

    std::vector<Request> Requests() const;
    /// Of the hub, after the handshakes and without separators.
    std::vector<std::string> Messages() const;
    size_t Hubs() const;
    size_t Connections() const;

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};
