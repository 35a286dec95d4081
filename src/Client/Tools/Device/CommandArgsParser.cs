/*
 * Turns the words after the program's name into a dictionary from command to parameter, which
 * callers then query as text, number or bool. Parse creates the parser and feeds it word by word
 * through AddCommand and SetParam. Keys keep their @, so queries must include it, and case
 * matters.
 */
using System.Globalization;

namespace RuneClash.App;

/// <summary>Parses a command line in which each command begins with <c>@</c>. One parameter can follow each command.</summary>
public sealed class CommandArgsParser
{
    private readonly Dictionary<string, string?> dicCmds = [];

    public static CommandArgsParser Parse() => Parse(Environment.GetCommandLineArgs().AsSpan(1));

    public static CommandArgsParser Parse(params ReadOnlySpan<string> words)
    {
        CommandArgsParser parser = new();
        string current = "";
        foreach (string word in words)
        {
            if (word.StartsWith('@'))
                parser.AddCommand(current = word);
            else
                parser.SetParam(current, word);
        }
        return parser;
    }

    public void AddCommand(string cmd) => dicCmds.TryAdd(cmd, null);

    public bool HasCmd(string cmd) => dicCmds.ContainsKey(cmd);

    public void Clear() => dicCmds.Clear();

    public void SetParam(string cmd, string param)
    {
        if (HasCmd(cmd))
            dicCmds[cmd] = param;
    }

    /// <summary>Returns null for a command without a parameter, and an empty text for an unknown command.</summary>
    public string? GetParam(string cmd) => dicCmds.GetValueOrDefault(cmd, "");

    public bool GetParamToInt(string cmd, out int value)
    {
        value = 0;
        string? param = GetParam(cmd);
        if (string.IsNullOrEmpty(param))
            return false;
        if (int.TryParse(param, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out value))
            return true;
        Debug.LogErrorFormat("[E] Param to int failed. {0}", param);
        return false;
    }

    /// <summary>
    /// Any parameter other than "true", such as "1", gives false even if the default is true.
    /// </summary>
    public bool GetBoolParam(string cmd, bool defaultValue) =>
        GetParam(cmd) is { Length: > 0 } param ? param.Equals("true", StringComparison.OrdinalIgnoreCase) : defaultValue;
}
