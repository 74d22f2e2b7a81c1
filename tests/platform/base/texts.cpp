#include <gtest/gtest.h>

#include <windows.h>

TEST(Texts, CompareWithoutCaseInTheCodePage)
{
    EXPECT_EQ(lstrcmpiA("Ökonom ŠŒŽŸ", "öKONOM šœžÿ"), 0);
    EXPECT_EQ(lstrcmpiA("VOR", "vor 2"), -1);
    EXPECT_EQ(lstrcmpiA("b", "A"), 1);
    EXPECT_NE(lstrcmpiA("×", "÷"), 0); // between the letters, but no pair of them
}
