using System.IO;

namespace RuneClash.Tests;

/// <summary>The game on a desktop that shows everything at 150%.</summary>
public sealed class EnlargedDesktopTests
{
    private const int Left = 40;
    private const int Top = 30;

    /// <param name="asks">
    /// Whether to use a window library in which the game can't find the functions for input events. This can happen with another version of
    /// the library. The game then has to ask for input in each frame.
    /// </param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_pointer_has_the_right_position_also_after_the_window_was_resized(bool asks)
    {
        using VirtualDisplay display = new(2100, 1350);
        display.Enlarge(144);
        using Game game = new(display.Name, null, ["--demo", "WindowCheck.Window"], asks ? WithoutNames() : null);
        if (asks)
            game.WaitFor("asked for input once a frame");
        game.WaitFor("ready");
        display.MoveWindowInTheMiddle(Left, Top);

        Drag(1080);
        display.ResizePointed(1500, 900);
        game.WaitFor("size 1500 × 900");
        Drag(900);

        // the game counts y from the bottom
        void Drag(int height)
        {
            display.MoveTo(Left + 300, Top + 200);
            display.Hold(true);
            game.WaitFor($"pressed at 300, {height - 200}");
            display.MoveTo(Left + 1400, Top + 850);
            game.WaitFor($"moved to 1400, {height - 850}");
            display.Hold(false);
            game.WaitFor($"released at 1400, {height - 850}");
        }
    }

    /// <returns>A folder with a copy of the game. Its window library lacks the name of a function for input events.</returns>
    private static string WithoutNames()
    {
        string from = AppContext.BaseDirectory;
        string to = OwnFolder.Make("asks");
        string library = Path.Combine("runtimes", "linux-x64", "native", "libraylib.so");
        foreach (
            string file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(from, file))
        )
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(to, file))!);
            // Copy the program, because the runtime would follow a link and look for the other files in the original folder. Copy the
            // library, because it is changed below.
            if (file == library || file.StartsWith("RuneClash.Client.", StringComparison.Ordinal))
                File.Copy(Path.Combine(from, file), Path.Combine(to, file));
            else
                File.CreateSymbolicLink(Path.Combine(to, file), Path.Combine(from, file));
        }
        byte[] bytes = File.ReadAllBytes(Path.Combine(to, library));
        int name = bytes.AsSpan().IndexOf("\0glfwSetKeyCallback\0"u8);
        Assert.True(name > 0);
        bytes[name + 1] = (byte)'x';
        File.WriteAllBytes(Path.Combine(to, library), bytes);
        return to;
    }
}
