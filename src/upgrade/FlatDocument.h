#pragma once

#include "statemodel/ValueTreeAccessor.h"

// The steps of the flat documents, which keep nearly every setting in one list of parameters. The
// last one turns them into documents with a state for each module.

void upgradeDocument14To15 (const ValueTreeAccessor& document);
void upgradeDocument15To16 (const ValueTreeAccessor& document);
void upgradeDocument16To17 (const ValueTreeAccessor& document);
void upgradeDocument17To18 (const ValueTreeAccessor& document);
void upgradeDocument18To19 (const ValueTreeAccessor& document);
void upgradeDocument19To20 (const ValueTreeAccessor& document);
void upgradeDocument20To21 (const ValueTreeAccessor& document);
void upgradeDocument21To22 (const ValueTreeAccessor& document);
void upgradeDocument22To23 (const ValueTreeAccessor& document);
void upgradeDocument23To24 (const ValueTreeAccessor& document);
