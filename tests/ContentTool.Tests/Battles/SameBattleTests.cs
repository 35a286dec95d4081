/*
 * Checks that the result of a battle does not depend on the environment of its process.
 * PlayInNewProcess starts the tool's battle command with a fixed seed and cuts the result out of
 * its output. The test compares a plain run with one that has a single environment variable
 * changed.
 */
using System.Diagnostics;
using System.IO;
using K.Logic;
using RuneClash.ContentTool.Arena;

namespace RuneClash.ContentTool.Tests.Battles;

public class SameBattleTests
{
    /// <summary>
    /// The settings stand for differences between computers: the language, the processor's instructions, and the machine code that the
    /// compiler creates.
    /// </summary>
    [Theory]
    [InlineData("LC_ALL", "tr_TR.UTF-8")]
    [InlineData("DOTNET_EnableHWIntrinsic", "0")]
    [InlineData("DOTNET_TieredCompilation", "0")]
    public void Another_process_plays_the_same_battle(string setting, string value)
    {
        Assert.Equal(PlayInNewProcess(null, ""), PlayInNewProcess(setting, value));
    }

    private static string PlayInNewProcess(string? setting, string value)
    {
        ProcessStartInfo start = new("dotnet") { RedirectStandardOutput = true };
        start.ArgumentList.Add(Path.Combine(AppContext.BaseDirectory, "RuneClash.ContentTool.dll"));
        foreach (string? argument in new[] { "battle", "--seed", "11" })
            start.ArgumentList.Add(argument);
        if (setting != null)
            start.Environment[setting] = value;
        using Process process = Process.Start(start)!;
        // Read to the end before waiting. In the opposite order a full pipe would block the child,
        // and both processes would wait forever.
        string output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();

        int hash = output.IndexOf("hash=", StringComparison.Ordinal);
        Assert.True(process.ExitCode == 0 && hash >= 0, output);
        // Keeps the text from "winner=" to the 16 characters after "hash=", so output before or
        // after it can't make two runs differ.
        return output[output.IndexOf("winner=", StringComparison.Ordinal)..(hash + "hash=".Length + 16)];
    }
}
