// Part of every test program: it keeps its names, windows and files to itself, also beside a running trainer.
#include <cstdlib>

[[gnu::constructor(101)]] static void StayAlone() // before the layer is asked for anything
{
    setenv("LAYER_DESKTOP", "none", false);
    setenv("LAYER_NAMES", "private", false);
    setenv("LAYER_DRIVES", DRIVES_FOLDER, false);
}
