// The Earth's magnetic field as a sum of spherical harmonics, in Schmidt's normalisation.
#include "tools/navdbgen/world.h"
#include "tools/tables/table.h"

#include <algorithm>
#include <cmath>
#include <numbers>

constexpr int highestDegree = 12;
constexpr double modelRadius = 6371.2, equatorRadius = 6378.137, poleRadius = 6356.7523142; // km

MagneticField::MagneticField(const std::string& path)
{
    for (Table line(path); line.NextLine();) {
        constexpr Range nanoteslas { -100000, 100000 };
        const int degree = line.Integer("a degree", { 1, highestDegree }),
                  order = line.Integer("an order", { 0, double(degree) });
        const double g = line.Number("g", nanoteslas);
        terms.push_back({ degree, order, g, line.Number("h", nanoteslas) });
    }
}

struct Legendre {
    double value[highestDegree + 1][highestDegree + 1] = {}, slope[highestDegree + 1][highestDegree + 1] = {};

    Legendre(double cosine, double sine)
    {
        value[0][0] = 1;
        for (int n = 1; n <= highestDegree; n++) {
            double factor = n == 1 ? 1 : sqrt(1 - 1 / (2.0 * n));
            value[n][n] = factor * sine * value[n - 1][n - 1];
            slope[n][n] = factor * (sine * slope[n - 1][n - 1] + cosine * value[n - 1][n - 1]);
            for (int m = 0; m < n; m++) {
                double before = n > 1 ? sqrt((n - 1.0) * (n - 1) - m * m) : 0,
                       scale = sqrt(double(n * n - m * m));
                double value2 = n > 1 ? value[n - 2][m] : 0, slope2 = n > 1 ? slope[n - 2][m] : 0;
                value[n][m] = ((2 * n - 1) * cosine * value[n - 1][m] - before * value2) / scale;
                slope[n][m]
                    = ((2 * n - 1) * (cosine * slope[n - 1][m] - sine * value[n - 1][m]) - before * slope2)
                    / scale;
            }
        }
    }
};

double MagneticField::VariationAt(Place place) const
{
    const double radians = std::numbers::pi / 180;
    double latitude = std::clamp(place.latitude, -89.999, 89.999) * radians,
           longitude = place.longitude * radians;

    // From geodetic to geocentric latitude.
    double across = equatorRadius * equatorRadius * cos(latitude),
           up = poleRadius * poleRadius * sin(latitude);
    double scale = sqrt(across * cos(latitude) + up * sin(latitude));
    double radius = hypot(across, up) / scale, central = atan2(up, across);

    Legendre legendre(sin(central), cos(central));
    double north = 0, east = 0, down = 0;
    for (const Term& term : terms) {
        auto [n, m, g, h] = term;
        double weight = pow(modelRadius / radius, n + 2), angle = m * longitude;
        double along = g * cos(angle) + h * sin(angle);
        north += weight * along * legendre.slope[n][m];
        east += weight * m * (g * sin(angle) - h * cos(angle)) * legendre.value[n][m] / cos(central);
        down -= weight * (n + 1) * along * legendre.value[n][m];
    }
    double tilt = central - latitude;
    return atan2(east, north * cos(tilt) - down * sin(tilt)) / radians;
}
