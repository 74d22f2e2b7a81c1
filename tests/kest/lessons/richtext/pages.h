// Lessons with rich text, in XML.
#pragma once

#include "kest/lessons/events/richtext/richtext.h"

// The colours are 1 red, 2 green and 3 white; the letters are large.
inline std::string Page(const std::string& text, const std::string& margins = "")
{
    return "<RTEXT.PAGE " + margins + R"(><DESCRIPTION>
    {\rtf1{\fonttbl{\f0 Arial;}}{\colortbl;\red255\green0\blue0;\red0\green255\blue0;\red255\green255\blue255;}
\f0\fs60 )"
        + text + "}</DESCRIPTION></RTEXT.PAGE>";
}

constexpr RECT pageRect = { 100, 100, 400, 220 };

inline std::string RichText(const std::string& pages, const std::string& attributes = "",
    const std::string& background = "", int id = 1)
{
    return "<EVENT ID='" + std::to_string(id) + "'><EVENT.RTEXT " + attributes
        + "><TEXTSTRUCT><LOCATION X='100' Y='100'/><SIZE WIDTH='300' HEIGHT='120'/></TEXTSTRUCT>" + background
        + "<RTEXT.PAGES>" + pages + "</RTEXT.PAGES></EVENT.RTEXT></EVENT>";
}

inline std::string Turn(int page, int id = 1)
{
    return "<EVENT><EVENT.RTDISPLAY PAGE='" + std::to_string(page) + "' EVENTID='" + std::to_string(id)
        + "'/></EVENT>";
}
