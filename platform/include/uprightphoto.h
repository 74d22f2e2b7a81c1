// Phones store a photograph as the sensor sees it, and beside it how it is to be turned.
#pragma once

#include <cstddef>
#include <string_view>

#pragma GCC visibility push(default)

// How the stored pixels become the picture that a viewer shows.
struct PhotoTurn {
    bool swapsSides = false; // rows become columns
    bool mirrorsX = false, mirrorsY = false; // of the stored picture

    // Where the upright picture's pixel is stored, in a picture of that stored size.
    struct Place {
        int x, y;
    };
    Place StoredPlace(int x, int y, int width, int height) const
    {
        const int column = swapsSides ? y : x, row = swapsSides ? x : y;
        return { mirrorsX ? width - 1 - column : column, mirrorsY ? height - 1 - row : row };
    }
    bool IsNone() const { return !swapsSides && !mirrorsX && !mirrorsY; }
};

// Of a JPEG file; none where it says nothing.
PhotoTurn TurnOfPhoto(std::string_view file);

#pragma GCC visibility pop
