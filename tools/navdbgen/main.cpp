#include "tools/navdbgen/world.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

int main(int count, char** arguments)
try {
    bool large = count == 5 && strcmp(arguments[3], "--records") == 0;
    if (count != 3 && !large) {
        puts("usage: navdbgen TABLES FOLDER [--records NUMBER]\n"
             "Writes the navigation database of the tables, or a large one to measure with.");
        return 2;
    }
    std::string tables = arguments[1], folder = arguments[2];
    std::filesystem::create_directories(folder);
    const MagneticField field(tables + "/field.txt");
    WriteDatabase(large ? MakeLargeWorld(atoi(arguments[4])) : ReadTables(tables, field), field, folder);
    std::filesystem::copy_file(
        tables + "/config.ndb", folder + "/config.ndb", std::filesystem::copy_options::overwrite_existing);
    return 0;
} catch (const std::exception& failure) {
    fprintf(stderr, "%s\n", failure.what());
    return 1;
}
