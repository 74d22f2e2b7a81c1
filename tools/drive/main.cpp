// drive SOCKET COMMAND...: sends commands to a trainer that was started with LAYER_CONTROL=SOCKET, such as
// "click 100 200" or "shot cockpit.png", and prints what it answers. "help" lists them.
#include <chrono>
#include <cstdio>
#include <cstring>
#include <sys/socket.h>
#include <sys/un.h>
#include <thread>
#include <unistd.h>

// Tries for ten seconds, for the trainer may still be starting.
static int Connect(const char* path)
{
    sockaddr_un address = { AF_UNIX, {} };
    if (strlen(path) >= sizeof address.sun_path)
        return -1;
    strcpy(address.sun_path, path);
    for (int attempt = 0; attempt < 5000; attempt++) {
        int connection = socket(AF_UNIX, SOCK_STREAM, 0);
        if (connect(connection, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0)
            return connection;
        close(connection);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return -1;
}

// Prints the answer up to its last line, which is "ok" or begins with "error".
static bool Ask(FILE* trainer, const char* command)
{
    fprintf(trainer, "%s\n", command);
    fflush(trainer);
    char line[4096];
    while (fgets(line, sizeof line, trainer)) {
        if (strcmp(line, "ok\n") == 0)
            return true;
        fputs(line, stdout);
        if (strncmp(line, "error", 5) == 0)
            return false;
    }
    fprintf(stderr, "The trainer has ended.\n");
    return false;
}

int main(int count, char** arguments)
{
    if (count < 3) {
        fprintf(stderr, "usage: drive SOCKET COMMAND...\n");
        return 2;
    }
    int connection = Connect(arguments[1]);
    if (connection < 0) {
        fprintf(stderr, "No trainer listens at %s.\n", arguments[1]);
        return 1;
    }
    FILE* trainer = fdopen(connection, "r+");
    for (int i = 2; i < count; i++) {
        if (!Ask(trainer, arguments[i]))
            return 1;
    }
}
