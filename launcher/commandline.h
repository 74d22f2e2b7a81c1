// What the user said when starting the program.
#pragma once

#include <string>
#include <vector>

struct StartOptions {
    std::string library; // the simulation library to load in place of the configured one
    std::string homeLibrary; // when -dll begins the line: application.cfg is read from its folder
    bool verbose = false;
    std::string choices; // the option editor's configuration file
    std::string hotaid; // path of Hotaid.dll
};

// A piece of the command line. Blanks separate them, but not within quotes.
struct Argument {
    std::string text;
    size_t blanksBefore = 0;
    bool isQuoted = false;
};
std::vector<Argument> SplitCommandLine(const std::string& commandLine);

// -dll PATH, -config PATH and -v, in any letter case; a value may also stand right behind its option. The
// rest is the simulation's.
StartOptions ParseCommandLine(const std::string& commandLine);
