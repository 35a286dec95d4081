using System.IO;
using System.Text;

namespace RuneClash.Shared;

/// <summary>
/// Console output that ignores lines which can't be written, for example because the disk with the log is full or the terminal was closed.
/// Otherwise the runtime would end the program.
/// </summary>
public sealed class LossyConsole(TextWriter target) : TextWriter
{
    public override Encoding Encoding => target.Encoding;

    /// <summary>Replaces the output and error streams of this program.</summary>
    public static void Begin()
    {
        Console.SetOut(new LossyConsole(Console.Out));
        Console.SetError(new LossyConsole(Console.Error));
    }

    public override void Write(char value) => Write([value], 0, 1);

    public override void Write(char[] buffer, int index, int count)
    {
        try
        {
            target.Write(buffer, index, count);
        }
        catch (IOException) { }
    }
}
