using System.IO;
using System.Threading.Tasks;
using SkiaSharp;

namespace Gantry;

/// <summary>
/// Plays a film, which is an animated WebP of the content folder, and its sound. Pictures are decoded on a background thread. If that takes
/// too long, some are left out, so that the film keeps up with its sound.
/// </summary>
public sealed class VideoScreen : Component
{
    private Film? film;
    private Task<Film>? opening;
    private Task? reading;
    private double time;

    /// <summary>Index of the picture that was decoded last; −1 = none yet.</summary>
    private int shown = -1;

    /// <summary>Index of the picture that is being decoded.</summary>
    private int next;

    private bool isWanted;

    /// <summary>Path of the film below the content folder.</summary>
    public string Address { get; set; } = "";

    [Authored]
    public bool Loop { get; set; }

    /// <summary>The texture that shows the film, made by <see cref="Texture.NewPage"/>. Films of another size are scaled to it.</summary>
    [Authored]
    public Texture? Target { get; set; }

    /// <summary>Plays the sound of the film; null = the film is silent.</summary>
    public SoundSource? Sound { get; set; }

    /// <summary>The sound of the film; null = it has none.</summary>
    public SoundClip? Track { get; set; }

    public bool IsPrepared => film != null;

    public bool IsPlaying { get; private set; }

    /// <summary>Current time in seconds. When it is set, the sound doesn't follow.</summary>
    public double Time
    {
        get => time;
        set => time = Math.Clamp(value, 0, film?.Length ?? 0);
    }

    /// <summary>The source that plays the film's sound. null for a film without sound, so that music in the same source goes on.</summary>
    private SoundSource? Speaker => Track == null ? null : Sound.OrNone();

    public event Action<VideoScreen>? Prepared;

    public event Action<VideoScreen>? Ended;

    public event Action<VideoScreen, string>? Failed;

    public void Prepare()
    {
        if (IsPrepared || opening != null)
            return;
        (string address, int? width, int? height) = (Address, Target?.Width, Target?.Height);
        string? file = Assets.FileOf(address);
        byte[]? packed = file == null ? Assets.Load<TextAsset>(address, mayMiss: true)?.Bytes : null;
        opening = Task.Run(() =>
        {
            SKData? data =
                file != null ? SKData.Create(file)
                : packed != null ? SKData.CreateCopy(packed)
                : null;
            return Film.Open(data, width, height);
        });
    }

    public void Play()
    {
        isWanted = true;
        if (!IsPrepared)
        {
            Prepare();
            return;
        }
        if (IsPlaying)
            return;
        IsPlaying = true;
        if (Speaker is not { } speaker)
            return;
        if (time > 0)
        {
            speaker.Resume();
            return;
        }
        (speaker.Clip, speaker.Loop) = (Track, Loop);
        speaker.Play();
    }

    public void Pause()
    {
        isWanted = false;
        if (!IsPlaying)
            return;
        IsPlaying = false;
        Speaker?.Pause();
    }

    /// <summary>Stops the film and frees its memory.</summary>
    public void Stop()
    {
        isWanted = IsPlaying = false;
        if (Sound.IsAlive() && Track != null && Sound.Clip == Track)
            Sound.Stop();
        Close();
    }

    /// <summary>Goes to the next picture, if there is one.</summary>
    public void StepFrame()
    {
        if (film != null)
            Time = film.StartOf(Math.Min(film.At(time) + 1, film.Count - 1));
    }

    internal override void Advance()
    {
        try
        {
            if (opening != null)
                Open();
            else if (film != null)
                Show(film);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Stop();
            Failed?.Invoke(this, $"The film \"{Address}\" can't be played: {e.Message}");
        }
    }

    protected override void HookDestroyed() => Stop();

    private void Open()
    {
        if (!IsDone(opening!))
            return;
        Task<Film> done = opening!;
        opening = null;
        film = done.GetAwaiter().GetResult();
        Prepared?.Invoke(this);
        if (isWanted)
            Play();
    }

    private void Show(Film film)
    {
        if (IsPlaying)
            time += Clock.UnscaledDelta;
        if (IsPlaying && time >= film.Length)
        {
            IsPlaying = false;
            time = Loop ? 0 : film.Length;
            if (Loop)
                Play();
            else
                Ended?.Invoke(this);
            return;
        }
        if (reading == null && film.At(time) is var due && due != shown)
        {
            next = due;
            reading = Task.Run(() => film.Read(due));
        }
        if (reading == null || !IsDone(reading))
            return;
        Task done = reading;
        reading = null;
        done.GetAwaiter().GetResult();
        shown = next;
        if (Target.IsAlive())
            Target.Write(0, 0, Target.Width, Target.Height, film.Pixels);
    }

    /// <summary>
    /// Whether a task has ended. Without a running clock, as in tests, it waits for the task, so that the same pictures are shown each
    /// time.
    /// </summary>
    private static bool IsDone(Task task)
    {
        if (!Clock.IsLive)
            ((IAsyncResult)task).AsyncWaitHandle.WaitOne();
        return task.IsCompleted;
    }

    private void Close()
    {
        // A picture may still be decoded for some milliseconds and needs the film until then. So the film is disposed after that.
        Task? left = reading;
        Task<Film>? unopened = opening;
        Film? closed = film;
        reading = null;
        opening = null;
        film = null;
        time = 0;
        shown = -1;
        unopened?.ContinueWith(static one => one.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
        if (closed == null)
            return;
        if (left == null)
            closed.Dispose();
        else
            left.ContinueWith(_ => closed.Dispose(), TaskScheduler.Default);
    }
}
