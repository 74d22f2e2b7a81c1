// A database folder that a test fills with small files.
#pragma once

#include "kest/components/warning.h"
#include "kest/navdb/config.h"
#include "kest/navdb/load/loaders.h"
#include "kest/navdb/settings.h"
#include "kest/navdb/store.h"
#include "tests/temporaryfolder.h"

#include <fstream>
#include <gtest/gtest.h>
#include <sstream>

class Navdb : public testing::Test {
protected:
    Navdb()
    {
        ndbSettings = { .folder = folder };
        ndbConfig = {};
        NDBclearStore();
        NoteWarning("%s", "");
    }

    void Write(const std::string& name, const std::string& content)
    {
        std::ofstream(folder + "/" + name, std::ios::binary) << content;
    }

    // A text file: its header, the counts of the records by their first letter, then the lines.
    void WriteTable(
        const std::string& name, const std::string& version, const std::string& tag, const std::string& lines)
    {
        int buckets[ndbBuckets] = {}, count = 0;
        std::istringstream stream(lines);
        for (std::string line; std::getline(stream, line);) {
            if (line[0] == '@')
                continue;
            buckets[NDBbucket(line[0])]++;
            count++;
        }
        std::ostringstream file;
        file << "QXVNDB" << version << "\r\n" << tag << ' ' << count << "\r\n";
        for (int i = 0; i < ndbBuckets; i++)
            file << char('@' + i) << ": " << buckets[i] << "\r\n";
        Write(name, file.str() + lines);
    }

    TemporaryFolder folder;
};
