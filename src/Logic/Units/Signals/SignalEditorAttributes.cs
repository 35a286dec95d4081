using System;

namespace K.Logic;

/// <summary>Marks a field of a signal that an editor would hide. There is no such editor at present.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class HideSignalEditorAttribute : Attribute;

/// <summary>
/// Explains a field of a signal to authors of signal files. They read it in the source code, because no program shows it.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TooltipEditorAttribute(string tooltip) : Attribute
{
    public readonly string tooltip = tooltip;
}
