#pragma once

constexpr char programVersion[] = "v2.0.0.0";
