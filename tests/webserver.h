// A web server on 127.0.0.1, and the cabinets that it may serve.
#pragma once

#include <memory>
#include <string>
#include <vector>

class WebServer {
public:
    WebServer();
    ~WebServer();

    // Paths begin with '/' and are spelled as in the request. All others aren't found.
    void Serve(const std::string& path, const std::string& content);
    void Answer(const std::string& path, const std::string& statusAndHeaders, const std::string& body = "");
    void Withdraw(const std::string& path);

    std::string Address(const std::string& path, const std::string& user = "") const; // "name:password@"
    std::vector<std::string> TakeRequests(); // their paths
    std::string LastHeaders();

private:
    struct State;
    const std::unique_ptr<State> state;
};

// Names with their contents, not compressed.
std::string CabinetFile(const std::vector<std::pair<std::string, std::string>>& files);
