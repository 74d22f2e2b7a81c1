#include "kest/components/elements/pulses.h"
#include "tests/temporaryfolder.h"

#include <gtest/gtest.h>
#include <openfile.h>

// One letter an update: '#' for on, '.' for off.
template <typename Element> static std::string Updates(Element& element, const std::string& inputs)
{
    std::string outputs;
    for (char input : inputs)
        outputs += element.Update(input == '#') ? '#' : '.';
    return outputs;
}

TEST(Pulses, EdgesAreSeenOnce)
{
    const char* expected[] = { "#...#.", "..#..#", "#.#.##" };
    for (int16_t mode : { EdgeDetector::rising, EdgeDetector::falling, EdgeDetector::anyChange }) {
        EdgeDetector detector;
        detector.Init(mode);
        EXPECT_EQ(Updates(detector, "##..#."), expected[mode]);
    }
}

TEST(Pulses, AFlasherCountsItsFlashes)
{
    Flasher flasher;
    flasher.Init(0.5, 0.25, 2, 0.25, 0);
    EXPECT_EQ(Updates(flasher, "#........#"), "##.##....#");
    flasher.Init(0.5, 0.25, 1, 0.25, 0.5);
    EXPECT_EQ(Updates(flasher, "#......"), "..##...");
    flasher.Init(0.3f, 0.1f, 1, 0.1f, 0); // three tenths, added up in floats, last an update longer
    EXPECT_EQ(Updates(flasher, "#......"), "####...");
}

TEST(Pulses, APulseGeneratorAlternatesWhileEnabled)
{
    PulseGenerator generator;
    generator.Init(0.5, 0.25, 0.125);
    EXPECT_EQ(Updates(generator, "############.."), "###..####..#..");
}

TEST(Pulses, AnglesAverageAcrossNorth)
{
    AngleAverage average(4);
    EXPECT_NEAR(average.Update(350), -10, 1e-6);
    EXPECT_NEAR(average.Update(10), -5.038, 0.001); // the direction of three times 350 and once 10
    for (int i = 0; i < 3; i++)
        average.Update(10);
    EXPECT_NEAR(average.Update(10), 10, 1e-6); // 350 has left the window
}

TEST(Pulses, RecordsAreAppendedLineByLine)
{
    TemporaryFolder folder;
    std::string path = folder + "/records";
    WriteDataRecord(path.c_str(), { 1.5, 2 });
    WriteDataRecord(path.c_str(), { 1234567, -0.00001 });
    EXPECT_EQ(ReadWholeFile(path), "1.5\t2\t\n1.23457e+06\t-1e-05\t\n");
}
