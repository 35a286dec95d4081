using System.IO;
using System.Text;

namespace RuneClash.Shared;

/// <summary>When the disk with the log is full, or the terminal was closed, lines are lost. The runtime would end the program at the first one.</summary>
public sealed class LossyConsole(TextWriter target) : TextWriter
{
    public override Encoding Encoding => target.Encoding;

    /// <summary>From here on all that this program says goes this way.</summary>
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
