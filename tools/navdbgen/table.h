// A readable table, word by word. '#' begins a comment; what doesn't fit ends the program with a message that
// names the line.
#pragma once

#include "tools/navdbgen/world.h"

#include <fstream>
#include <iostream>
#include <sstream>

class Table {
public:
    explicit Table(const std::string& path)
        : path(path)
        , file(path)
    {
        if (!file)
            Fail("can't be opened");
    }

    bool NextLine()
    {
        for (std::string line; std::getline(file, line);) {
            number++;
            line = line.substr(0, line.find('#'));
            if (line.find_first_not_of(" \t\r") == line.npos)
                continue;
            words = std::istringstream(line);
            return true;
        }
        return false;
    }
    std::string Word()
    {
        std::string word;
        if (!(words >> word))
            Fail("something is missing at the end");
        return word;
    }
    bool MoreWords() { return bool(words >> std::ws) && !words.eof(); }
    double Number()
    {
        double value;
        if (!(words >> value))
            Fail("a number is missing");
        return value;
    }
    Place Position()
    {
        double latitude = Number();
        return { latitude, Number() };
    }
    std::string Rest()
    {
        std::string rest;
        std::getline(words >> std::ws, rest);
        return rest;
    }
    [[noreturn]] void Fail(const std::string& message) const
    {
        std::cerr << path << ':' << number << ": " << message << '\n';
        exit(1);
    }

private:
    std::string path;
    std::ifstream file;
    std::istringstream words;
    int number = 0;
};
