#pragma once

#include "statemodel/SimpleStateModel.h"
#include "statemodel/ValueAdapter.h"

/** A list of files that a setting chooses from, such as all noises. */
struct FilePathProvider
{
    virtual ~FilePathProvider() = default;

    virtual int getNumFiles() const = 0;
    virtual juce::String getFileName (int index) const = 0;
    /** -1 when the list lacks the file. */
    virtual int getFileIndex (const juce::String& name) const = 0;
};

/** The choice of a file, stored as its name in the list. Step 0 stands for none. */
struct FileStateModel : SimpleStateModel<juce::String>, ValueAdapter
{
    explicit FileStateModel (const juce::String& initialName) : SimpleStateModel (initialName) {}

    StateModel& getModel() override { return *this; }
    Kind getAdapterKind() const override { return Kind::FileList; }
    int getNumSteps() const override { return getNumFiles() + 1; }
    int getIndex() const override;
    int getDefaultIndex() const override { return 1; }
    void setIndex (int index, StateUpdateContext context = {}) override;
    juce::String getTextForIndex (int index) const override;

    const FilePathProvider* provider = nullptr; // only the message side's tree has the lists

private:
    int getNumFiles() const { return provider == nullptr ? 0 : provider->getNumFiles(); }
};
