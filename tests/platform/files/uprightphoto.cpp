#include <gtest/gtest.h>
#include <string>
#include <uprightphoto.h>
#include <vector>

using Rows = std::vector<std::string>;

static std::string PhotoTurnedBy(char orientation)
{
    const std::string notes = std::string("Exif\0\0II*\0\x08\0\0\0\x01\0", 16)
        + std::string("\x12\x01\x03\0\x01\0\0\0", 8) + orientation + std::string(7, '\0');
    return std::string("\xFF\xD8\xFF\xE0\0\x04JF\xFF\xE1\0", 11) + char(notes.size() + 2) + notes
        + "\xFF\xDA";
}

TEST(UprightPhoto, IsTurnedAsItsCameraWasHeld)
{
    const Rows stored = { "ab", "cd", "ef" };
    const Rows seen[] = { { "ab", "cd", "ef" }, { "ba", "dc", "fe" }, { "fe", "dc", "ba" },
        { "ef", "cd", "ab" }, { "ace", "bdf" }, { "eca", "fdb" }, { "fdb", "eca" }, { "bdf", "ace" } };
    for (char orientation = 1; orientation <= 8; orientation++) {
        const PhotoTurn turn = TurnOfPhoto(PhotoTurnedBy(orientation));
        Rows upright(turn.swapsSides ? 2 : 3, std::string(turn.swapsSides ? 3 : 2, ' '));
        for (int y = 0; y < int(upright.size()); y++) {
            for (int x = 0; x < int(upright[y].size()); x++) {
                const auto [column, row] = turn.StoredPlace(x, y, 2, 3);
                upright[y][x] = stored.at(row).at(column);
            }
        }
        EXPECT_EQ(upright, seen[orientation - 1]) << int(orientation);
    }
    const std::string photo = PhotoTurnedBy(6);
    for (size_t length = 0; length < photo.size(); length++)
        EXPECT_TRUE(TurnOfPhoto(photo.substr(0, length)).IsNone() || length >= 38) << length;
    EXPECT_TRUE(TurnOfPhoto(PhotoTurnedBy(9)).IsNone());
}
