// Rolling numerals: counters with drums, and strips that move with the value.
#include "kest/vlx2/draw/inside.h"
#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/instruments/scales.h"
#include "kest/vlx2/text/text.h"

static void DrawNumeral(const VLXpoint& position, int sizeClass, int64_t numeral)
{
    VLXtext(position, sizeClass, 0, vlxCentre, vlxMiddle, std::to_string(numeral).c_str());
}

// What stands so many places above the digit on its drum. The digits of a negative value don't wrap round.
static int64_t Neighbour(int64_t digit, int places)
{
    return digit >= 0 && digit <= 9 ? (digit + places + 10) % 10 : std::abs(digit + places);
}

void VLXscale_TapeDigits(
    const VLXpoint& position, int digit, double pitch, int sizeClass, const VLXtapeConfig& config, int style)
{
    VLXpenColor(config.pen);
    if (style < vlxZeroAsSymbol || style > vlxZeroBlank)
        return;
    VLXpoint at = position;
    for (int places = 2; places >= -2; places--, at.y += pitch) {
        if (digit != 0 || places != 0 || style == vlxZeroShown) {
            DrawNumeral(at, sizeClass, Neighbour(digit, places));
        } else if (style == vlxZeroAsSymbol) {
            VLXdrawSymbolAt(at, config.zeroSymbol, 0, 1);
            VLXpenColor(config.pen);
        }
    }
}

void VLXscale_CompassDigits(
    const VLXpoint& position, int digit, double pitch, int sizeClass, int pen, double zeroX)
{
    VLXpenColor(int8_t(pen));
    VLXpoint at = position;
    for (int places = 1; places >= -1; places--, at.y += pitch) {
        DrawNumeral(at, sizeClass, Neighbour(digit, places));
        DrawNumeral({ zeroX, at.y }, sizeClass, 0);
    }
}

void VLXscale_TapeTwenties(const VLXpoint& position, double pitch, int sizeClass, int pen, double zeroX)
{
    VLXpenColor(int8_t(pen));
    for (VLXpoint at = position; int tens : { 4, 2, 0, 8, 6, 4, 2, 0, 8, 6 }) {
        DrawNumeral(at, sizeClass, tens);
        DrawNumeral({ zeroX, at.y }, sizeClass, 0);
        at.y += pitch;
    }
}

namespace {

struct Drum {
    const VLXtapeColumn& column;
    int digit;
    double x = 0, pitch = 0;
};

}

void VLXscale_Tape(double x, double y, VLXtapeConfig* config, double value, int font)
{
    const int whole = ToInt32(value), mode = config->mode;
    const double fraction = value - whole;
    Drum units { config->units, whole % 10 }, tens { config->tens, whole / 10 % 10 },
        hundreds { config->hundreds, whole / 100 % 10 }, thousands { config->thousands, whole / 1000 % 10 },
        tenThousands { config->tenThousands, whole / 10000 };
    for (double right = x + config->width / 2;
         Drum * drum : { &units, &tens, &hundreds, &thousands, &tenThousands }) {
        double width = 0, height = 0, space;
        VLXgetFontSize(font, drum->column.sizeClass, &width, &height, &space);
        drum->x = right - width / 2;
        drum->pitch = height + drum->column.extraHeight;
        right -= width + config->gap;
    }
    // Rolled is how far the drum has gone on to its next digit.
    auto draw = [&](const Drum& drum, double rolled) {
        if (drum.column.style != vlxColumnHidden) {
            VLXscale_TapeDigits({ drum.x, y + (rolled - 2) * drum.pitch }, drum.digit, drum.pitch,
                drum.column.sizeClass, *config, drum.column.style);
        }
    };

    // The two highest drums, and in steps of 20 the hundreds too, roll from 80 to 100; others from 9 to 10.
    const double slowly = tens.digit >= 8 ? units.digit * 0.05 + (tens.digit == 9 ? 0.5 : 0) : 0;
    const double quickly = units.digit == 9 ? fraction : 0;
    draw(tenThousands, thousands.digit == 9 && hundreds.digit == 9 ? slowly : 0);
    if (int& style = config->thousands.style; style != vlxColumnHidden)
        style = style == vlxZeroBlank && value < 999 ? vlxZeroBlank : vlxZeroShown;
    draw(thousands, hundreds.digit == 9 ? slowly : 0);
    draw(hundreds, mode == vlxTapeTwenties ? slowly : tens.digit == 9 ? quickly : 0);

    if (mode == vlxTapeUnits) {
        draw(tens, quickly);
        draw(units, fraction);
    } else if (mode == vlxTapeTens && tens.column.style != vlxColumnHidden) {
        const double top = y + ((units.digit + fraction) / 10 - 1) * tens.pitch;
        VLXscale_CompassDigits(
            { tens.x, top }, tens.digit, tens.pitch, tens.column.sizeClass, config->pen, units.x);
    } else if (mode == vlxTapeTwenties && tens.column.style != vlxColumnHidden) {
        constexpr int lowerZero = 7; // places below the top
        const double top = y + (std::abs(whole % 100) / 20.0 - lowerZero) * tens.pitch;
        VLXscale_TapeTwenties({ tens.x, top }, tens.pitch, tens.column.sizeClass, config->pen, units.x);
    }
}

void VLXscale_Ticks(double x, double y, int sizeClass, VLXhorizontal horizontal, VLXvertical vertical,
    VLXticksMode mode, double spacing, double halfRange, double value, char zeroCharacter, int zeroPen,
    double zeroLineWidth)
{
    double width, height = 0, space;
    VLXgetFontSize(VLXgetCurrentFont(), sizeClass, &width, &height, &space);
    const double pitch = height + spacing, step = mode == vlxTicksTwenties ? pitch / 2 : pitch;
    double lowest = std::floor(value - halfRange / pitch), highest = std::ceil(value + halfRange / pitch);
    if (!(pitch > 0) || !std::isfinite(lowest + highest) || mode < vlxTicksDigits || mode > vlxTicksTwenties)
        return;
    if (mode == vlxTicksTwenties) {
        lowest -= std::fmod(lowest, 2) == 1;
        highest += std::fmod(highest, 2) == 1;
    }

    auto draw = [&](double number, std::string text) {
        VLXtextAlternate(
            { x, y + (value - number) * step }, sizeClass, 0, horizontal, vertical, text.c_str());
    };
    auto drawOwnZero = [&](double number) {
        const int pen = zeroPen >= 0 ? VLXpenColor(zeroPen) : -1;
        const double lineWidth = zeroLineWidth > 0 ? VLXsetLineWidthScaled(zeroLineWidth) : -1;
        draw(number, { zeroCharacter });
        if (zeroPen >= 0)
            VLXpenColor(pen);
        if (lineWidth != -1)
            VLXsetLineWidthScaled(lineWidth);
    };
    for (int piece = 0; piece <= highest - lowest && piece < vlxMostPieces; piece++) {
        const double number = lowest + piece;
        const int digit = (int(std::fmod(number, 10)) + 10) % 10;
        if (mode == vlxTicksDigits && digit == 0 && zeroCharacter && zeroCharacter != '0')
            drawOwnZero(number);
        else if (mode == vlxTicksDigits)
            draw(number, { char('0' + digit) });
        else if (mode == vlxTicksTens || digit % 2 == 0)
            draw(number, { char('0' + digit), '0' });
    }
}
