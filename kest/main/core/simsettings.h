// What user.cfg and options.dat say, for every module. Modules of other aircraft know these names.
#pragma once

#include <string>

struct SimSettingsRecord {
    std::string PATH_EXE, PATH_WND, PATH_PCX, PATH_LPN, PATH_SNP, PATH_NDB, PATH_DSP, PATH_IBS, PATH_TMP,
        PATH_FFSLINK, PATH_FLTPLN, PATH_CFG, PATH_DR; // whoever adds a file's name adds the '\' too
    std::string PATH_DATA[10]; // the first is the folder of options.dat
    std::string FILE_IDX, FILE_PALETTE, FILE_IBS, FILE_CDU, FILE_LSNMENU, FILE_MAINMENU, FILE_STARTUP_LSN,
        FILE_IBISCFG, FILE_IBISCFG1;

    std::string AC_MODEL, AC_ENG;
    std::string FMS_OP_PROGRAM, FMS_OP_PROGRAM2, FMS_OP_VER, FMS_CO_DATA, FMS_OPC;
    std::string NDB_ID, NDB_DATE1, NDB_DATE2; // later those of the database that is loaded
    std::string loadedDatabase; // its whole identifier, of which NDB_ID holds the beginning
    std::string PROJECT;
    int PROJECTNUM = 0;
    char HWR_CDU = 0, GND_POWER = 0;

    float DEFAULT_BOW = 0, DEFAULT_ZFW = 0, DEFAULT_FW = 0;
    float DEFAULT_LAT = 0, DEFAULT_LON = 0, DEFAULT_ELEV = 0, DEFAULT_HDG = 0, DEFAULT_MAGVAR = 0;
    float DEFAULT_WIND_DIR_SUR = 0, DEFAULT_WIND_DIR_ALT = 0, DEFAULT_WIND_SPD_SUR = 0,
          DEFAULT_WIND_SPD_ALT = 0, DEFAULT_WIND_ALT_SUR = 0, DEFAULT_WIND_ALT_ALT = 0, DEFAULT_OAT_DEV = 0;

    // Only the legacy configuration file, a third one, has these. Each char is a number.
    std::string IOS_PATH, LOGIN_PATH, SID, CID, CNAME, CRCD, HOST_FILE, SLAVE_FILE, AC_LESSON_MODEL,
        RUN_ON_EXIT, TAIL_NUM;
    std::string HWR_CDU_ADDR1, HWR_CDU_ADDR2, HWR_CDU_ADDR3, HWR_CDU_ADDR4, HWR_ECP_ADDR1, HWR_ECP_ADDR2,
        HWR_MCP_ADDR1, HWR_IRSMODE_ADDR1, HWR_IRSDSPL_ADDR1;
    std::string HOST_NAME[10];
    std::string configurationPath;
    std::string subsystems; // each with a ',' behind it
    char REPORT_TYPE = 0, ACLAND_DISABLE = 0, FILM_ENABLE = 0, HWR_EMU = 0, HWR_FCP = 0, DEBUGGER_ENABLE = 0,
         DUAL_SCREEN = 0, BYPASS_INIT = 0, PROMPT_DISABLE = 0, FLTPLAN_SAVE_ENABLE = 0, INSTRUCTOR_ENABLE = 0,
         AVIONICS = 0, DEFAULT_SUBSYSTEM = 0;
    int GFX_CARD = 0, SCREEN_X_RESOLUTION = 0, SCREEN_Y_RESOLUTION = 0;
    float DEFAULT_TANK[8] = {}, DEBUG_SNAP_TIME = 0;
};

extern SimSettingsRecord SimSettings;
