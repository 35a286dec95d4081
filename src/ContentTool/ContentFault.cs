using System;

namespace RuneClash.ContentTool;

/// <summary>Something in <c>content/</c> that its author has to mend. The message says where and what would be right.</summary>
public sealed class ContentFault : Exception
{
    public ContentFault(string file, string message) : base($"{file}: {message}") { }

    public ContentFault(string file, int line, string message) : base($"{file}:{line}: {message}") { }
}
