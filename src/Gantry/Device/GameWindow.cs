using System.Diagnostics;
using System.IO;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using System.Threading;
using Raylib_cs;
using SkiaSharp;

namespace Gantry.Device;

/// <summary>Opens the window, passes the player's input to the engine, and runs its frames at the wanted rate.</summary>
public sealed unsafe class GameWindow : IDisposable
{
    private const string Renderer = "Renderer:";

    private static readonly string[] SoftwareRenderers = ["llvmpipe", "softpipe", "SwiftShader", "Software"];

    /// <summary>
    /// Parts of the error messages after which the window library crashes. It logs them when there is no display, no OpenGL, or no suitable
    /// version or pixel format.
    /// </summary>
    private static readonly string[] LastWords =
    [
        "Error: 65550 ",
        "Error: 65542 ",
        "Error: 65543 ",
        "Error: 65545 ",
        "Description: WGL: Failed ",
    ];

    /// <summary>Position for a pointer that has left the window. Nothing lies there.</summary>
    private static readonly Vec2 Outside = new(-10000);

    /// <summary>A poll that takes longer than this is blocked, because the player is moving the window or changing its size.</summary>
    private static readonly TimeSpan LongestPoll = TimeSpan.FromMilliseconds(30);

    private static readonly StringBuilder Complaints = new();
    private static bool isSoftware;
    private static bool isFocused = true;

    private readonly List<KeyboardKey> keysDown = [];
    private Vec2 lastPointer = new(-1);
    private int lastWidth;
    private int lastHeight;
    private double last;
    private long polledSince;
    private bool isPressed;
    private bool isMinimised;
    private bool isPointerOn;
    private readonly bool hearsEvents = InputEvents.Listen();

    private GameWindow()
    {
        if (!hearsEvents)
            Log.Info("Input events are not available, so the window library is asked for input once a frame");
    }

    /// <summary>
    /// Opens the window. If that fails, returns null and the reason in one sentence. But without a suitable display the program ends here,
    /// because the window library would crash.
    /// </summary>
    public static GameWindow? Open(string title, int width, int height, out string reason)
    {
        reason = "";
        try
        {
            Raylib.SetTraceLogCallback(&Hear);
            Raylib.SetTraceLogLevel(TraceLogLevel.Info); // the name of the graphics chip is logged only at this level
            // without AlwaysRunWindow the library blocks the whole game while the window is minimised
            Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.HighDpiWindow | ConfigFlags.AlwaysRunWindow);
            Raylib.InitWindow(width, height, title);
        }
        catch (DllNotFoundException e)
        {
            reason =
                $"The window library cannot be loaded; on Linux install the packages libgl1 and libx11-6. ({e.Message.Split('\n')[0]})";
            return null;
        }
        if (!Raylib.IsWindowReady())
        {
            reason = $"The window could not be opened: {TakeComplaints()}";
            return null;
        }
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        TakeComplaints();
        Raylib.SetExitKey(KeyboardKey.Null);
        bool hasOwnLine = ClipboardOnX.Open();
        Clipboard.Read = hasOwnLine ? ClipboardOnX.Read : ReadClipboard;
        Clipboard.Write = hasOwnLine ? WriteOnX : Raylib.SetClipboardText;
        MainThread.Enter();
        if (isSoftware)
            WarmMemory.Prepare();
        else
            WarmMemory.KeepLittle();
        return new GameWindow();
    }

    /// <summary>
    /// Tells the player why the program ends before it has a window. On Windows this needs a message box, because players see no console
    /// there.
    /// </summary>
    public static void TellLast(string reason)
    {
        Console.Error.WriteLine(reason);
        if (OperatingSystem.IsWindows())
            _ = OnWindows.ShowMessage(0, reason, "Rune Clash", 0x30);
    }

    /// <param name="file">A picture in any common format.</param>
    public static void ShowIcon(Stream file)
    {
        const int size = 64;
        using SKBitmap whole = SKBitmap.Decode(file);
        using SKBitmap icon = whole.Resize(
            new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
        );
        Raylib.SetWindowIcon(
            new Image
            {
                Data = (void*)icon.GetPixels(),
                Width = size,
                Height = size,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8,
            }
        );
    }

    public IGraphicsDevice MakeDevice()
    {
        GraphicsDevice device = new() { IsSoftware = isSoftware };
        return isSoftware && DriverHold.Find() is { } driver ? new BackgroundDevice(device, driver) : device;
    }

    /// <summary>Runs until the engine has quit.</summary>
    public void Run()
    {
        Clock.IsLive = true;
        last = Clock.Real;
        OnWindows.Fit();
        OnLinux.Fit();
        Engine.Step(0);
        Log.Info($"first picture {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds:0} ms after the start");
        SoundOutput.Open(isSoftware);
        OnWindows.KeepGoing(GoOn);
        while (!Engine.HasQuit)
        {
            double wanted = 1.0 / Math.Max(1, Display.FrameRate);
            Poll();
            while (wanted - 0.0002 - (Clock.Real - last) is > 0 and var left)
            {
                // A sleep may last longer than it should, so the last 2 ms pass in short steps. Without input events all steps are short,
                // because changes between two polls would be lost.
                int rest = hearsEvents ? Math.Max(1, (int)(left * 1000) - 2) : 1;
                // a minimised window gets no input
                Thread.Sleep(isMinimised ? 15 : rest);
                Poll();
            }
            Step();
        }
    }

    private void Step()
    {
        double now = Clock.Real;
        double passed = now - last;
        last = now;
        FrameLoop.GoOn(passed);
        SoundOutput.Keep(passed);
        if (Display.StaysAwake && !isMinimised)
            WakefulScreen.Keep();
        if (!SoundOutput.IsWorking && Complaints.Length > 0)
            Log.Warning(TakeComplaints());
    }

    /// <summary>
    /// Runs frames while the player moves the window or changes its size. On Windows a poll doesn't return during that time, but a timer
    /// calls this method.
    /// </summary>
    private void GoOn()
    {
        if (
            polledSince == 0
            || Engine.HasQuit
            || Stopwatch.GetElapsedTime(polledSince) < LongestPoll
            || Clock.Real - last < 0.8 / Math.Max(1, Display.FrameRate)
        )
            return;
        TakeSize();
        Step();
    }

    /// <summary>Passes everything that has happened since the last poll to <see cref="Feed"/>.</summary>
    public void Poll()
    {
        polledSince = Stopwatch.GetTimestamp();
        Raylib.PollInputEvents();
        polledSince = 0;
        TakeSize();
        if (Raylib.IsWindowMinimized() != isMinimised)
        {
            isMinimised = !isMinimised;
            Feed.Pause(isMinimised);
        }
        TellFocus();

        bool wasOn = isPointerOn;
        isPointerOn = Raylib.IsCursorOnScreen();
        // A fast pointer can leave the window without a last movement, so it is moved outside here. While it drags something, its last
        // position still counts.
        if (wasOn && !isPointerOn && !Raylib.IsMouseButtonDown(MouseButton.Left))
        {
            lastPointer = Outside;
            Feed.Move(Outside);
        }
        if (!hearsEvents)
            AskForInput();

        TakeDropped();

        if (Raylib.WindowShouldClose())
            Feed.Close();
    }

    private void TakeSize()
    {
        int width = Raylib.GetRenderWidth();
        int height = Raylib.GetRenderHeight();
        if ((width == lastWidth && height == lastHeight) || width <= 0 || height <= 0)
            return;
        (lastWidth, lastHeight) = (width, height);
        Feed.Resize(width, height);
    }

    /// <summary>
    /// Converts a mouse position to pixels from the bottom left, which the game uses. All systems count from the top. macOS counts in units
    /// of the window, the others in pixels.
    /// </summary>
    internal static Vec2 ToPixels(Vec2 mouse)
    {
        float perUnit = OperatingSystem.IsMacOS() ? (float)Raylib.GetRenderWidth() / Math.Max(1, Raylib.GetScreenWidth()) : 1;
        return new Vec2(mouse.X * perUnit, Raylib.GetRenderHeight() - mouse.Y * perUnit);
    }

    /// <summary>
    /// Reports when the window has lost or regained the focus. Also called before the release of a button is reported, because a release
    /// doesn't count as a click after the window has lost the focus.
    /// </summary>
    internal static void TellFocus()
    {
        if (Raylib.IsWindowFocused() == isFocused)
            return;
        isFocused = !isFocused;
        Feed.Focus(isFocused);
    }

    private static void TakeDropped()
    {
        if (!Raylib.IsFileDropped())
            return;
        foreach (string path in Raylib.GetDroppedFiles())
            Feed.Drop(path);
    }

    private static void WriteOnX(string text)
    {
        Raylib.SetClipboardText(text);
        ClipboardOnX.NoteWritten(text);
    }

    private static string? ReadClipboard()
    {
        string? text = Marshal.PtrToStringUTF8((nint)Raylib.GetClipboardText());
        // the library logs an error when the clipboard is empty or holds a picture, but that is normal
        if (string.IsNullOrEmpty(text))
            TakeComplaints();
        return text;
    }

    /// <summary>Asks the window library for all input, on systems where <see cref="InputEvents"/> don't work.</summary>
    private void AskForInput()
    {
        // turn off the library's own conversion of mouse positions, which is wrong on systems with a display scale above 100 %
        Raylib.SetMouseScale(1, 1);
        Raylib.SetMouseOffset(0, 0);
        Vec2 pointer = ToPixels(Raylib.GetMousePosition());
        if ((isPointerOn || isPressed) && pointer != lastPointer)
        {
            lastPointer = pointer;
            Feed.Move(pointer);
        }
        if (Raylib.IsMouseButtonDown(MouseButton.Left) != isPressed)
        {
            isPressed = !isPressed;
            if (isPressed)
                Feed.Press();
            else
                Feed.Release();
        }
        if (Raylib.IsMouseButtonPressed(MouseButton.Right))
            Feed.GiveUp();
        if (Raylib.GetMouseWheelMove() is not 0 and var steps)
            Feed.Wheel(steps);

        for (int i = keysDown.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown(keysDown[i]))
                continue;
            Feed.KeyUp((Key)keysDown[i]);
            keysDown.RemoveAt(i);
        }
        while ((KeyboardKey)Raylib.GetKeyPressed() is not KeyboardKey.Null and var key)
        {
            if (keysDown.Contains(key))
                continue;
            keysDown.Add(key);
            Feed.KeyDown((Key)key);
        }
        // Backspace is reported like a character, also when it repeats.
        if (Raylib.IsKeyPressed(KeyboardKey.Backspace) || Raylib.IsKeyPressedRepeat(KeyboardKey.Backspace))
            Feed.Type("\b");
        while (Raylib.GetCharPressed() is not 0 and var typed)
            Feed.Type(char.ConvertFromUtf32(typed));
    }

    public void Dispose()
    {
        Clipboard.Read = null;
        Clipboard.Write = null;
        ClipboardOnX.Close();
        SoundOutput.Close();
        Raylib.CloseWindow();
    }

    /// <summary>The warnings and errors of the window library since the last call, in one line.</summary>
    internal static string TakeComplaints()
    {
        lock (Complaints)
        {
            string all = Complaints.Replace('\n', ' ').ToString().Trim();
            Complaints.Clear();
            return all;
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(int level, sbyte* text, sbyte* arguments)
    {
        string message = Logging.GetLogMessage((nint)text, (nint)arguments);
        if (message.IndexOf(Renderer, StringComparison.Ordinal) is >= 0 and int start)
        {
            Display.Chip = message[(start + Renderer.Length)..].Trim();
            isSoftware = Array.Exists(SoftwareRenderers, name => Display.Chip.Contains(name, StringComparison.OrdinalIgnoreCase));
            Display.IsDrawnByProcessor = isSoftware;
        }
        if (level < (int)TraceLogLevel.Warning)
            return;
        if (!Raylib.IsWindowReady() && Array.Exists(LastWords, message.Contains))
        {
            const string label = "Description: ";
            string reason = message[(message.LastIndexOf(label, StringComparison.Ordinal) + label.Length)..].TrimEnd(' ', '.');
            TellLast(
                OperatingSystem.IsWindows()
                    ? $"This machine shows no window with OpenGL 3.3 ({reason}). A newer driver for its graphics card may help; "
                        + "over a remote desktop there may be none."
                    : $"There is no display with OpenGL to open a window on ({reason}): start this from a desktop session, or "
                        + "put xvfb-run before the command."
            );
            Environment.Exit(1);
        }
        lock (Complaints)
            Complaints.Append(Complaints.Length > 0 ? "; " : "").Append(message);
    }
}
