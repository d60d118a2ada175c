#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class TextAsset;

// Languages by their codes; each heads its column of the table.
ENUM(qvLanguageCode, None, AB, AA, AF, SQ, AM, AR, AN, HY, AS, AE, AY, AZ, BA, EU, BE, BN, BH, BI, BS, BR, BG, MY, CA,
     CH, CE, ZH, CU, CV, KW, CO, HR, CS, DA, DV, NL, DZ, EN, EO, ET, FO, FJ, FI, FR, GD, GL, KA, DE, EL, GN, GU, HT, HA,
     HE, HZ, HI, HO, HU, IS, IO, ID, IA, IE, IU, IK, GA, IT, JA, JV, KL, KN, KS, KK, KM, KI, RW, KY, KV, KO, KJ, KU, LO,
     LA, LV, LI, LN, LT, LB, MK, MG, MS, ML, MT, GV, MI, MR, MH, MO, MN, NA, NV, ND, NR, NG, NE, SE, NO, NB, NN, NY, OC,
     OR, OM, OS, PI, PA, FA, PL, PT, PS, QU, RM, RO, RN, RU, SM, SG, SA, SC, SH, SR, SN, II, SD, SI, SK, SL, SO, ST, ES,
     SU, SW, SS, SV, TL, TY, TG, TA, TT, TE, TH, BO, TI, TO, TS, TN, TR, TK, TW, UG, UK, UR, UZ, VI, VO, WA, CY, FY, WO,
     XH, YI, YO, ZA, ZU);

// The texts of the GUI in the current language, for the controls that are localised.
class qvLanguageManager : public Component {
public:
    qvLanguageCode currentLanguage = qvLanguageCode::None;
    Ref<TextAsset> dataFile;
    Ref<TextAsset> backupDataFile;

    qvLanguageCode CurrentLanguage() const { return currentLanguage; }
    // The key itself when there is no text.
    std::string GetValue(const std::string& key);
    // Forced, all controls show their texts anew.
    void LoadLanguage(qvLanguageCode language, bool forceReload = false);
    // To the language that the player chose, for all managers.
    static void ChangeTombrelLanguage();

    void WhenStarted() override;

private:
    void ParseDataFile();
    void LocalizeControls();

    Dictionary<std::string, std::string> m_strings;
};
