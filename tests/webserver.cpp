// On the machine's own sockets and threads: the stopped clock must not wait for a server.
#include "tests/webserver.h"

#include <arpa/inet.h>
#include <map>
#include <mutex>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <utility>

struct WebServer::State {
    void Run()
    {
        for (int client; (client = accept(listener, nullptr, nullptr)) >= 0; close(client)) {
            std::string request;
            for (char byte; !request.ends_with("\r\n\r\n") && read(client, &byte, 1) == 1;)
                request += byte;
            const std::string answer = AnswerTo(request);
            send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
        }
    }

    std::string AnswerTo(const std::string& request)
    {
        const size_t start = request.find(' ') + 1;
        const std::string path = request.substr(start, request.find(' ', start) - start);
        std::lock_guard hold(lock);
        requests.push_back(path);
        lastHeaders = request;
        return answers.contains(path) ? answers[path] : "HTTP/1.0 404 Not Found\r\n\r\nnot here";
    }

    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    int port = 0;
    std::thread thread;
    std::mutex lock;
    std::map<std::string, std::string> answers;
    std::vector<std::string> requests;
    std::string lastHeaders;
};

WebServer::WebServer()
    : state(std::make_unique<State>())
{
    setenv("no_proxy", "127.0.0.1", true);
    sockaddr_in place = { AF_INET, 0, { htonl(INADDR_LOOPBACK) } };
    socklen_t size = sizeof place;
    auto* address = reinterpret_cast<sockaddr*>(&place);
    if (bind(state->listener, address, size) == 0 && listen(state->listener, 8) == 0)
        getsockname(state->listener, address, &size);
    state->port = ntohs(place.sin_port);
    state->thread = std::thread([this] { state->Run(); });
}

WebServer::~WebServer()
{
    shutdown(state->listener, SHUT_RDWR);
    state->thread.join();
    close(state->listener);
}

void WebServer::Serve(const std::string& path, const std::string& content)
{
    Answer(path, "200 OK\r\nContent-Length: " + std::to_string(content.size()), content);
}

void WebServer::Answer(const std::string& path, const std::string& statusAndHeaders, const std::string& body)
{
    std::lock_guard hold(state->lock);
    state->answers[path] = "HTTP/1.0 " + statusAndHeaders + "\r\n\r\n" + body;
}

void WebServer::Withdraw(const std::string& path)
{
    std::lock_guard hold(state->lock);
    state->answers.erase(path);
}

std::string WebServer::Address(const std::string& path, const std::string& user) const
{
    return "http://" + user + "127.0.0.1:" + std::to_string(state->port) + path;
}

std::vector<std::string> WebServer::TakeRequests()
{
    std::lock_guard hold(state->lock);
    return std::exchange(state->requests, {});
}

std::string WebServer::LastHeaders()
{
    std::lock_guard hold(state->lock);
    return state->lastHeaders;
}

static std::string Number(size_t value, size_t width) { return { reinterpret_cast<char*>(&value), width }; }

// One stream of one block, so no more than 32 KB.
std::string CabinetFile(const std::vector<std::pair<std::string, std::string>>& files)
{
    constexpr size_t listStart = 36 + 8, executable = 0x40;
    std::string list, stream;
    for (const auto& [name, content] : files) {
        list += Number(content.size(), 4) + Number(stream.size(), 4) + Number(0, 6) + Number(executable, 2)
            + name + '\0';
        stream += content;
    }
    const std::string block = Number(0, 4) + Number(stream.size(), 2) + Number(stream.size(), 2) + stream;
    const std::string header = "MSCF" + Number(0, 4) + Number(listStart + list.size() + block.size(), 8)
        + Number(listStart, 8) + "\3\1" + Number(1, 2) + Number(files.size(), 2) + Number(0, 6);
    return header + Number(listStart + list.size(), 4) + Number(1, 4) + list + block;
}
