// What the user said when starting the program.
#pragma once

#include <string>
#include <vector>

struct StartOptions {
    std::string library; // the simulation library to load in place of the configured one
    std::string homeLibrary; // beside which application.cfg lies: that of a -dll at the very start
    bool verbose = false;
    std::string choices; // configuration of the option editor
    std::string hotaid; // where to load this library from
};

// Blanks separate, quotes hold together.
struct Argument {
    std::string text;
    size_t blanksBefore = 0;
    bool isQuoted = false;
};
std::vector<Argument> SplitCommandLine(const std::string& commandLine);

// -dll PATH, -config PATH and -v, in any letter case; a value may also stand right behind its option. The
// rest is the simulation's.
StartOptions ParseCommandLine(const std::string& commandLine);
