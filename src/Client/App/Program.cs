using System.Globalization;
using System.IO;
using System.Runtime.InteropServices;
using System.Threading;
using System.Threading.Tasks;
using Gantry.Device;
using RuneClash.Net;

namespace RuneClash.App;

/// <summary>Starts the program: reads the command line, opens the window, and runs the game or saves pictures of it.</summary>
internal static class Program
{
    /// <summary>Number of frames up to the first picture, after those of <see cref="HurryTo"/> or <see cref="AwaitScreen"/>.</summary>
    private const int FramesBeforeShot = 20;
    private const int FramesASecond = 30;

    /// <summary>
    /// Number of frames that are drawn before the one that is saved. The scenery gets its full quality only after the camera has rested for
    /// some frames.
    /// </summary>
    private const int FramesOfRest = 6;

    /// <summary>Milliseconds after which a picture is taken even if the title or the battle is not shown yet.</summary>
    private const long Patience = 60_000;

    /// <summary>The battle that was asked for does not exist. This is known only after the tables are read.</summary>
    private static bool isRefused;

    private static int Main(string[] words)
    {
        if (SystemParts.Miss(("libX11.so.6", "libx11-6"), ("libGL.so.1", "libgl1")) is { } missing)
        {
            Console.Error.WriteLine(missing);
            return 1;
        }
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        LossyConsole.Begin();
        WorkingFolder.Repair();
        if (StartOptions.Read(words, out string complaint) is not { } options)
        {
            Console.Error.WriteLine(complaint);
            return complaint == StartOptions.Help ? 0 : 2;
        }
        if (!PackedContent.BringUpToDate(out string folder))
            return 1;
        if (options.BuiltIn is { } part && !Directory.Exists(Path.Combine(part, "_Scenes")))
        {
            Console.Error.WriteLine(
                $"There is no content in {part}. Make it with: dotnet run -c Release --project src/ContentTool -- built-in --out {part}"
            );
            return 2;
        }
        Folders.Assets = options.BuiltIn ?? folder;
        BundleManager.IsEnabled = options.BuiltIn != null || !PackedContent.IsWhole(folder);
        Sdk.HomePlatform.Link = options.Link;
        // With these options the game goes on without input, so the pages of the platform must close by themselves.
        if (options.Shot != null || options.IsLive)
            Sdk.HomePages.HasReader = false;
        using Sdk.HomeAgent? agent = options.Agent is { } socket ? Sdk.HomeAgent.Listen(socket, out complaint) : null;
        if (options.Agent != null && agent == null)
        {
            Console.Error.WriteLine(complaint);
            return 2;
        }
        Sdk.HomePlatform.Agent = agent;
        // before `DataFolder` changes the working folder, because RUNECLASH_HOME may be a relative path
        using HomeServerLink? home = options is { IsGame: true, Watch: false } ? new(HomeSettings.UsualFolder) : null;
        using DataFolder? data = DataFolder.Enter(options.Data);
        if (data == null)
            return 1;
        MainSystem.HomeServer = home;
        if (!options.IsBattle)
            BundleManager.FetchAhead();
        // Opening the window takes some time. The main scene is read meanwhile.
        Engine.AwaitsRenderer = true;
        Task reading = options.IsGame
            ? Task.Run(() => MainSystem.ReadAhead(options.IsBattle ? SceneEnum.GamePvp : SceneEnum.Logo))
            : Task.CompletedTask;
        using GameWindow? window = GameWindow.Open("Rune Clash", options.Width, options.Height, out string reason);
        if (window == null)
        {
            GameWindow.TellLast(reason);
            return 1;
        }
        using (Stream icon = typeof(Program).Assembly.GetManifestResourceStream("RuneClash.ico")!)
            GameWindow.ShowIcon(icon);
        using SceneRenderer renderer = new(window.MakeDevice());
        Engine.Renderer = renderer;
        window.Poll();
        reading.Wait();
        if (!Show(options))
            return 2;
        if (options.Shot is { } file)
        {
            if (options.Watch)
                // `TakePictures` runs more frames of the battle before the first picture, so stop earlier.
                HurryTo(MathF.Max(0, options.After - (options.Speed * FramesBeforeShot / FramesASecond)), renderer);
            else
                AwaitScreen(options, renderer);
            return isRefused ? 2
                : TakePictures(renderer, file, options) ? 0
                : 1;
        }
        // A closed terminal, Ctrl+C and a logout end the game in the same way as closing its window.
        using PosixSignalRegistration end = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit);
        using PosixSignalRegistration interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit);
        using PosixSignalRegistration hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Quit);
        window.Run();
        return isRefused ? 2 : 0;

        static void Quit(PosixSignalContext context)
        {
            context.Cancel = true;
            Engine.Post(Engine.Quit);
        }
    }

    /// <summary>Shows one model, layout or demo, or starts the game. Returns false if the model, layout or demo can't be shown.</summary>
    private static bool Show(StartOptions options)
    {
        if (options.Watch)
        {
            MainSystem.Begin = () => Watch(options);
            MainSystem.LoadMain();
            return true;
        }
        if (options.IsGame)
        {
            AiBattle.Choose(options.IsBattle ? options.Difficulty : enumDifficulty.BEGINNER, options.Seed, options.Speed);
            if (options.IsBattle)
            {
                MainSystem.Begin = () => StartBattle(options.Herald);
                MainSystem.LoadMain();
                return true;
            }
            if (options.IsLive)
                MainSystem.Begin = LiveStart.Begin;
            MainSystem.LoadMain();
            // Load this scene together with the main scene, so that the first frame already shows it.
            Engine.Scenes.Load(SceneEnum.Logo.Scene);
            return true;
        }
        // Some layouts load the main scene. Without this line, it would change to the logo.
        MainSystem.Begin = static () => { };
        AudioManager.Install();
        StringTable.InitializeFirst();
        // The main scene does this in a normal start.
        Quillet.QuilletSDK.Init();
        if (options.Model is { } model)
            return ModelScene.Show(model);
        if (options.Layout is { } layout)
            return LayoutScene.Show(layout);
        if (Demos.Find(options.Demo!) is not { } demo)
        {
            Console.Error.WriteLine($"There is no demo \"{options.Demo}\"; there are {string.Join(", ", Demos.All.Keys)}");
            return false;
        }
        if (Demos.NamesOf(options.Demo!) is [var shown, .. { Length: > 0 } others])
            Console.Error.WriteLine($"This is {shown}; there are also {string.Join(", ", others)}");
        try
        {
            demo();
            return true;
        }
        catch (Exception fault) when (fault is InvalidOperationException or NullReferenceException or ArgumentException)
        {
            Console.Error.WriteLine($"The demo \"{options.Demo}\" can't be shown, because one of its layouts is damaged: {fault.Message}");
            return false;
        }
    }

    private static void StartBattle(string? herald)
    {
        MainSystem.Load_LogicMain();
        if (herald == null || AiBattle.ChooseHerald(herald))
        {
            AiBattle.Start();
            return;
        }
        Refuse($"There is no Herald \"{herald}\"; there are {string.Join(", ", AiBattle.Heralds)}");
    }

    /// <summary>
    /// Shows a battle between two AI players. At its end, writes the winner, the number of frames and a hash of the final state to the
    /// console, and shows the result.
    /// </summary>
    private static void Watch(StartOptions options)
    {
        if (WatchedBattle.Start(options.Seed ?? 0, options.Speed) is { } battle)
        {
            battle.Ended = static line =>
            {
                Console.WriteLine(line);
                SceneGame.Instance?.ShowGameResult();
            };
            return;
        }
        Refuse($"Seed {options.Seed ?? 0} can't be played: the tables have no AI player for one of its two Heralds.");
    }

    private static void Refuse(string reason)
    {
        Console.Error.WriteLine(reason);
        isRefused = true;
        Engine.Quit();
    }

    /// <summary>Runs the battle up to this second without drawing, as fast as the computer can.</summary>
    private static void HurryTo(float seconds, SceneRenderer renderer)
    {
        renderer.IsIdle = true;
        while (WatchedBattle.Seconds <= seconds && !MainSystem.GameMain.IsGameOver && !Engine.HasQuit)
            Engine.Step(1.0 / FramesASecond);
        renderer.IsIdle = false;
    }

    /// <summary>
    /// Runs the game until the title or the battle is shown, with pauses because the server needs its time. Then runs it for <see
    /// cref="StartOptions.After"/> more seconds, as fast as the computer can.
    /// </summary>
    private static void AwaitScreen(StartOptions options, SceneRenderer renderer)
    {
        renderer.IsIdle = true;
        long latest = Environment.TickCount64 + Patience;
        while (options.IsGame && !IsThere(options) && !Engine.HasQuit)
        {
            if (Environment.TickCount64 > latest)
            {
                Console.Error.WriteLine("The game was not ready after a minute. The picture shows how far it has come.");
                break;
            }
            Engine.Step(1.0 / FramesASecond);
            Thread.Sleep(1000 / FramesASecond / 2);
        }
        // options.After counts seconds of the battle, which pass in fewer frames if the speed is higher
        float seconds = options.IsBattle ? options.After / options.Speed : options.After;
        for (int frame = 0; frame < seconds * FramesASecond && !Engine.HasQuit; frame++)
            Engine.Step(1.0 / FramesASecond);
        renderer.IsIdle = false;
    }

    private static bool IsThere(StartOptions options) =>
        options.IsBattle || options.IsLive
            ? SceneGame.Instance is { IsPlayingGame: true }
            : MainSystem.SceneBase_ is SceneTitle { IsReady: true };

    private static bool TakePictures(SceneRenderer renderer, string file, StartOptions options)
    {
        renderer.Oversize = 2;
        if (Path.GetExtension(file) == ".webp")
            return Record(renderer, file, options);
        bool areSaved = true;
        for (int i = 1; i <= options.Film && areSaved; i++)
        {
            string name = options.Film == 1 ? file : Path.ChangeExtension(file, $"{i:00}{Path.GetExtension(file)}");
            areSaved = TakePicture(
                renderer,
                name,
                i == 1 ? FramesBeforeShot : Math.Max(1, (int)MathF.Round(options.Every * FramesASecond))
            );
        }
        return areSaved;
    }

    /// <summary>Saves all pictures as one film.</summary>
    private static bool Record(SceneRenderer renderer, string file, StartOptions options)
    {
        const int quality = 48;
        const int millisecondsASecond = 1000;
        int frames = Math.Max(1, (int)MathF.Round(options.Every * FramesASecond));
        using FilmWriter film = new(options.Width, options.Height, quality);
        for (int i = 0; i < options.Film; i++)
            Step(
                renderer,
                i == 0 ? FramesBeforeShot : frames,
                (_, _, pixels) => film.Add(pixels, frames * millisecondsASecond / FramesASecond)
            );
        try
        {
            using FileStream to = File.Create(file);
            film.Save(to);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"The film can't be saved: {e.Message}");
            return false;
        }
        Console.WriteLine(file);
        return true;
    }

    private static bool TakePicture(SceneRenderer renderer, string file, int frames)
    {
        bool isSaved = false;
        Step(renderer, frames, (width, height, pixels) => isSaved = Picture.Save(file, width, height, pixels));
        if (isSaved)
            Console.WriteLine(file);
        return isSaved;
    }

    /// <param name="take">Gets width, height and pixels of the last frame.</param>
    private static void Step(SceneRenderer renderer, int frames, Action<int, int, byte[]> take)
    {
        for (int frame = 1; frame <= frames; frame++)
        {
            // earlier frames need not be drawn
            renderer.IsIdle = frame < frames - FramesOfRest;
            if (frame == frames)
                renderer.Capture = take;
            Engine.Step(1.0 / FramesASecond);
        }
    }
}
