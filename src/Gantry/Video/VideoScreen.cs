using System.IO;
using System.Threading.Tasks;
using SkiaSharp;

namespace Gantry;

/// <summary>
/// Plays a film: an animated WebP of the content folder, and its sound beside it. Pictures are unpacked aside; those for which there was
/// no time are left out, so it never falls behind its sound.
/// </summary>
public sealed class VideoScreen : Component
{
    private Film? film;
    private Task<Film>? opening;
    private Task? reading;
    private double time;

    /// <summary>The pictures that are shown and being unpacked.</summary>
    private int shown = -1;
    private int next;

    private bool isWanted;

    /// <summary>The film's path below the content folder.</summary>
    public string Address { get; set; } = "";

    [Authored]
    public bool Loop { get; set; }

    /// <summary>A page to write into; films of another size are fitted to it.</summary>
    [Authored]
    public Texture? Target { get; set; }

    /// <summary>Where its sound is heard; null = nowhere.</summary>
    public SoundSource? Sound { get; set; }

    /// <summary>None = a silent film.</summary>
    public SoundClip? Track { get; set; }

    public bool IsPrepared => film != null;

    public bool IsPlaying { get; private set; }

    /// <summary>Seconds. The sound does not follow a jump.</summary>
    public double Time
    {
        get => time;
        set => time = Math.Clamp(value, 0, film?.Length ?? 0);
    }

    /// <summary>A silent film leaves it to the music that plays there.</summary>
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

    /// <summary>Lets go of the film.</summary>
    public void Stop()
    {
        isWanted = IsPlaying = false;
        if (Sound.IsAlive() && Track != null && Sound.Clip == Track)
            Sound.Stop();
        Close();
    }

    /// <summary>On to the next picture.</summary>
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

    /// <summary>Whoever steps frames by hand sees the same pictures each time.</summary>
    private static bool IsDone(Task task)
    {
        if (!Clock.IsLive)
            ((IAsyncResult)task).AsyncWaitHandle.WaitOne();
        return task.IsCompleted;
    }

    private void Close()
    {
        // unpacking takes some thousandths of a second, and it needs what is let go here
        (Task? left, Task<Film>? unopened, Film? closed) = (reading, opening, film);
        (reading, opening, film, time, shown) = (null, null, null, 0, -1);
        unopened?.ContinueWith(static one => one.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
        if (closed == null)
            return;
        if (left == null)
            closed.Dispose();
        else
            left.ContinueWith(_ => closed.Dispose(), TaskScheduler.Default);
    }
}
