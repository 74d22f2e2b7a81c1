#include "kest/navdb/config.h"
#include "kest/navdb/lookups.h"

#include <cstring>

struct Country {
    char letters[3];
    const char* region; // odd spellings stay: modules of other aircraft get them
};

static const Country countries[] = { { "AG", "SOLIL" }, { "AN", "NAURU" }, { "AY", "PAPUA" },
    { "BG", "GRELD" }, { "BI", "ICELD" }, { "DA", "ALGRE" }, { "DB", "BENIN" }, { "DF", "BURFO" },
    { "DG", "GHAN" }, { "DI", "COTDV" }, { "DN", "NIGRA" }, { "DR", "NIGER" }, { "DT", "TUNSE" },
    { "DX", "TOGO" }, { "EB", "BELGE" }, { "ED", "GERMY" }, { "EE", "ESTOA" }, { "EF", "FINLD" },
    { "EG", "UNIKM" }, { "EH", "NETHD" }, { "EI", "IRELD" }, { "EK", "DENMK" }, { "EL", "LUXBG" },
    { "EN", "NORWY" }, { "EP", "POLOE" }, { "ES", "SWEDN" }, { "ET", "GERMY" }, { "EV", "LATVA" },
    { "EY", "LITHA" }, { "FA", "SAFRA" }, { "FB", "BOTSA" }, { "FC", "CONGO" }, { "FD", "SWALD" },
    { "FE", "REPCE" }, { "FG", "GUIDL" }, { "FH", "ASCEN" }, { "FI", "MAURS" }, { "FJ", "BRIOT" },
    { "FK", "CAMEN" }, { "FL", "ZAMBA" }, { "FM", "MADAR" }, { "FN", "ANGOA" }, { "FO", "GABON" },
    { "FP", "SAOPR" }, { "FQ", "MOZAE" }, { "FS", "SEYCS" }, { "FT", "TCHAD" }, { "FV", "ZIMBE" },
    { "FW", "MALAI" }, { "FX", "LESOO" }, { "FY", "NAMIA" }, { "FZ", "ZAIRE" }, { "GA", "MALI" },
    { "GB", "GAMBA" }, { "GC", "ISLCA" }, { "GE", "ESPAN" }, { "GF", "SIELE" }, { "GG", "GUINE" },
    { "GL", "LIBEA" }, { "GM", "MAROC" }, { "GO", "SENEL" }, { "GQ", "MAURE" }, { "GS", "SAHOL" },
    { "GU", "REPDE" }, { "GV", "CAPVT" }, { "HA", "ETHIA" }, { "HB", "BURUI" }, { "HC", "SOMAL" },
    { "HD", "DJBTI" }, { "HE", "EGYPT" }, { "HH", "ERITA" }, { "HK", "KENYA" }, { "HL", "LIBJA" },
    { "HR", "RWANA" }, { "HS", "SUDAN" }, { "HT", "UNTAN" }, { "HU", "UGANA" }, { "LA", "ALBAN" },
    { "LB", "BULGA" }, { "LC", "CYPRS" }, { "LD", "CROAT" }, { "LE", "ESPAN" }, { "LF", "FRANE" },
    { "LG", "GREEC" }, { "LH", "HUNGY" }, { "LI", "ITALE" }, { "LJ", "SLOVA" }, { "LK", "CZECH" },
    { "LL", "ISRAL" }, { "LM", "MALTA" }, { "LN", "MONAO" }, { "LO", "AUSTA" }, { "LP", "PORTL" },
    { "LQ", "BOSNA" }, { "LR", "ROUME" }, { "LS", "SUISE" }, { "LT", "TURKY" }, { "LU", "REPMA" },
    { "LW", "FOREMA" }, { "LX", "GIBRA" }, { "LY", "YOUGE" }, { "LZ", "SLOVA" }, { "MB", "TURKS" },
    { "MD", "REPDA" }, { "MG", "GUATA" }, { "MH", "HONDS" }, { "MK", "JAMAC" }, { "MM", "MEXIC" },
    { "MN", "NICAR" }, { "MP", "PANAM" }, { "MR", "COSRI" }, { "MS", "ELSAL" }, { "MT", "HAITI" },
    { "MU", "CUBA" }, { "MW", "CAYMN" }, { "MY", "BAHAM" }, { "MZ", "BELIE" }, { "NC", "COOK" },
    { "NF", "FIJI" }, { "NG", "KIRIB" }, { "NI", "NIUIS" }, { "NL", "ILESA" }, { "NS", "SAMOA" },
    { "NT", "POLYE" }, { "NV", "VANUA" }, { "NW", "NOUVE" }, { "NZ", "NZELD" }, { "OA", "AFGHN" },
    { "OB", "BAHRN" }, { "OE", "SAUDI" }, { "OI", "IRAN" }, { "OJ", "JORDN" }, { "OK", "KUWAT" },
    { "OL", "lIBAN" }, { "OM", "UNARE" }, { "OO", "OMAN" }, { "OP", "PAKIS" }, { "OR", "IRAQ" },
    { "OS", "SYRAB" }, { "OT", "QATAR" }, { "OY", "YEMEN" }, { "PA", "ALASK" }, { "PF", "ALASK" },
    { "PG", "MARIS" }, { "PH", "HAWAI" }, { "PJ", "JOHNS" }, { "PK", "MARSH" }, { "PL", "KIRIB" },
    { "PM", "MIDWY" }, { "PO", "ALASK" }, { "PP", "ALASK" }, { "PT", "FSOMA" }, { "PW", "WAKE" },
    { "RC", "CHINA" }, { "RJ", "JAPAN" }, { "RK", "KOREA" }, { "RO", "JAPAN" }, { "RP", "PHILS" },
    { "SA", "ARGEA" }, { "SB", "BRAZL" }, { "SC", "CHILE" }, { "SE", "ECUDR" }, { "SF", "FALKS" },
    { "SG", "PARAY" }, { "SK", "COLOM" }, { "SL", "BOLIV" }, { "SM", "SURIE" }, { "SO", "GUYFE" },
    { "SP", "PERU" }, { "SU", "URUGY" }, { "SV", "VENEZ" }, { "SY", "GUYAN" }, { "TA", "ANTBA," },
    { "TB", "BARBS" }, { "TD", "DOMIA" }, { "TF", "ANTFR" }, { "TG", "GRENA" }, { "TI", "VIRIS" },
    { "TJ", "PRICO" }, { "TK", "STKIT" }, { "TL", "STLUC" }, { "TN", "NLAND" }, { "TQ", "ANGUA" },
    { "TR", "MONTI" }, { "TT", "TRITO" }, { "TU", "VIRIS" }, { "TV", "ST.VIN" }, { "TX", "BERMA" },
    { "UA", "KAZAN" }, { "UB", "AZERN" }, { "UE", "RUSFD" }, { "UG", "GEORA" }, { "UH", "RUSFD" },
    { "UI", "RUSFD" }, { "UK", "UKRAE" }, { "UL", "RUSFD" }, { "UM", "BELAS" }, { "UN", "RUSFD" },
    { "UO", "RUSFD" }, { "UR", "RUSFD" }, { "US", "RUSFD" }, { "UT", "TADJN" }, { "UU", "RUSFD" },
    { "UW", "RUSFD" }, { "VA", "INDIA" }, { "VC", "SRILA" }, { "VD", "CAMBA" }, { "VE", "INDIA" },
    { "VG", "BANGH" }, { "VH", "HONGK" }, { "VI", "INDIA" }, { "VL", "LAOS" }, { "VM", "MACAU" },
    { "VN", "NEPAL" }, { "VO", "INDIA" }, { "VQ", "BHUTN" }, { "VR", "MALDS" }, { "VT", "THALD" },
    { "VV", "VIETN" }, { "VY", "MYANR" }, { "WA", "INDOA" }, { "WB", "MALAY" }, { "WI", "INDOA" },
    { "WM", "MALAY" }, { "WP", "ETIMO" }, { "WR", "INDOA" }, { "WS", "SINGA" }, { "ZB", "CHINA" },
    { "ZG", "CHINA" }, { "ZH", "CHINA" }, { "ZK", "DEMKO" }, { "ZL", "CHINA" }, { "ZM", "MONGA" },
    { "ZP", "CHINA" }, { "ZS", "CHINA" }, { "ZU", "CHINA" }, { "ZW", "CHINA" }, { "ZY", "CHINA" } };

std::string NDBregionOfIdent(const char* ident)
{
    if (!ident || !ident[0])
        return "";
    if (ndbConfig.HasLongRegions())
        return std::string(ident, strnlen(ident, 3));
    if (ident[0] == 'K')
        return "USA";
    if (ident[0] == 'C')
        return "CAN";
    for (const Country& country : countries) {
        if (strncmp(ident, country.letters, 2) == 0)
            return country.region;
    }
    bool isAustralian = ident[0] == 'Y' && ident[1] >= 'A' && ident[1] <= 'Y' && ident[1] != 'X';
    return isAustralian ? "AUSTA" : "?????";
}
