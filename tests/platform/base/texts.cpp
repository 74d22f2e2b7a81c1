#include <gtest/gtest.h>

#include <windows.h>

TEST(Texts, CompareWithoutCaseInTheCodePage)
{
    EXPECT_EQ(lstrcmpiA("Ökonom ŠŒŽŸ", "öKONOM šœžÿ"), 0);
    EXPECT_EQ(lstrcmpiA("VOR", "vor 2"), -1);
    EXPECT_EQ(lstrcmpiA("b", "A"), 1);
    EXPECT_NE(lstrcmpiA("×", "÷"), 0); // between the letters, but no pair of them
}

TEST(Texts, ProductsAreDividedInFullWidth)
{
    EXPECT_EQ(MulDiv(2'000'000'000, 3, 4), 1'500'000'000);
    EXPECT_EQ(MulDiv(-7, 1, 2), -4); // half away from zero
    EXPECT_EQ(MulDiv(5, 1, -2), -3);
    EXPECT_EQ(MulDiv(1, 1, 0), -1);
    EXPECT_EQ(MulDiv(2'000'000'000, 2, 1), -1);
}
