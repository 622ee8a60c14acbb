#pragma once

/** What a part of a composite control is to it. The control places its parts by these names, and
    style sheets colour them. */
enum class ElementName {
    Back,
    Back1,
    Front,
    Front1,
    Front2,
    Front3,
    Label,
    Label1,
    Caption,
    Caption1,
    Value,
    Value1,
    Left,
    Center,
    Right,
    Bar,
    Handle,
    Slot,
    BackElement,
    TextElement,
    LeftGradientElement,
    RightGradientElement,
    EmptyElement,
    ModrixIcon,
    MoveIcon,
    Name,
    Like,
    Menu,
    Tags
};
