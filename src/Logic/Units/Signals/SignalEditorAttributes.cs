using System;

namespace K.Logic;

/// <summary>Keeps a field of a signal record out of the editor's property list.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class HideSignalEditorAttribute : Attribute;

/// <summary>Explains a field of a signal record to whoever edits it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TooltipEditorAttribute(string tooltip) : Attribute
{
    public readonly string tooltip = tooltip;
}
