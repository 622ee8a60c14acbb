/*
 * Converts between step numbers and stored file names, with the list shifted by one: step 3 is
 * entry 2.
 */
#include "statemodel/FileStateModel.h"

int FileStateModel::getIndex() const
{
    // A name that the list lacks gives -1 + 1 = 0, the step for none.
    return provider == nullptr ? 0 : provider->getFileIndex (get()) + 1;
}

void FileStateModel::setIndex (int index, StateUpdateContext context)
{
    setValue (getTextForIndex (index), context);
}

juce::String FileStateModel::getTextForIndex (int index) const
{
    return index > 0 && index <= getNumFiles() ? provider->getFileName (index - 1) : juce::String();
}
