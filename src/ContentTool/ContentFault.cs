using RuneClash.ContentTool.Checks;

namespace RuneClash.ContentTool;

/// <summary>A fault in <c>content/</c> that its author must correct before the tool can process the file.</summary>
public sealed class ContentFault(Finding finding) : Exception(finding.ToString())
{
    public ContentFault(string file, string message)
        : this(file, 0, message) { }

    public ContentFault(string file, int line, string message)
        : this(new Finding(file, line, "", "", message)) { }

    public Finding Finding => finding;
}
