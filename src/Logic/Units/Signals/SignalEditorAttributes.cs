using System;

namespace K.Logic;

/// <summary>Marks a field of a signal that is not meant to be edited.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class HideSignalEditorAttribute : Attribute;

/// <summary>Explains a field of a signal to authors of signal files.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TooltipEditorAttribute(string tooltip) : Attribute
{
    public readonly string tooltip = tooltip;
}
