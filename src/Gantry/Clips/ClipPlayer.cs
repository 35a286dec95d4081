using System.Reflection;

namespace Gantry;

/// <summary>
/// Plays named clips, which animate its own object and those below it. Used for example for units, cameras, cards and windows.
/// </summary>
[Order(-10)]
public sealed class ClipPlayer : Component
{
    private readonly Dictionary<Transform, PoseTarget> targets = [];
    private readonly List<PoseTarget> posed = [];
    private List<ClipState>? states;
    private ClipState? touched;

    /// <summary>Name of the clip that <see cref="Play()"/> plays.</summary>
    [Authored]
    public string Default { get; set; } = "";

    /// <summary>Plays the default clip when the object is activated, unless a clip is playing already.</summary>
    [Authored]
    public bool PlaysByItself { get; set; }

    [Authored]
    public List<Clip> Clips { get; set; } = [];

    /// <summary>Runs when a clip with <see cref="WrapMode.Once"/> has ended. It never runs within the call that starts the clip.</summary>
    [Authored]
    public HandlerList OnFinished { get; set; } = new();

    public IReadOnlyList<ClipState> States => Known;

    private List<ClipState> Known
    {
        get
        {
            if (states is not null)
                return states;
            states = [];
            foreach (Clip clip in Clips)
                states.Add(new(this, clip));
            return states;
        }
    }

    /// <summary>The clip of that name, or null. Case matters.</summary>
    public ClipState? this[string name]
    {
        get
        {
            foreach (ClipState state in Known)
                if (state.Name == name)
                    return state;
            return null;
        }
    }

    /// <summary>Adds a clip, which replaces one with the same name.</summary>
    public void Add(Clip clip, string name)
    {
        Known.RemoveAll(state => state.Name == name);
        Clips.RemoveAll(own => own.Name == name);
        Clips.Add(clip.As(name));
        Known.Add(new(this, Clips[^1]));
    }

    /// <summary>Plays the default clip.</summary>
    public bool Play() => Play(Default);

    /// <summary>
    /// Plays a clip and stops all others. If it is already playing, it goes on. Otherwise it starts at its <see cref="ClipState.Time"/>,
    /// usually 0.
    /// </summary>
    /// <returns>Whether there is such a clip.</returns>
    public bool Play(string name)
    {
        if (this[name] is not { } state)
            return false;
        foreach (ClipState other in Known)
            if (other != state)
                other.Stop();
        if (!state.Enabled)
            FrameLoop.Expect(this);
        state.Weight = 1;
        state.Fade = 0;
        state.Start();
        touched = state;
        return true;
    }

    /// <summary>
    /// Starts a clip and blends from the clips that are playing to it. If none is playing, or <paramref name="seconds"/> is 0, it starts
    /// without blending.
    /// </summary>
    public bool CrossFade(string name, float seconds = 0.3f)
    {
        if (this[name] is not { } state)
            return false;
        if (!(seconds > 0) || !Playing())
            return Play(name);
        if (!state.Enabled)
            state.Weight = 0;
        state.Start();
        state.Fade = 1 / seconds;
        touched = state;
        foreach (ClipState other in Known)
            if (other != state && other.Enabled)
                other.Fade = -1 / seconds;
        return true;
    }

    /// <summary>Stops all clips and sets them back to their start. The objects keep their pose.</summary>
    public void Stop()
    {
        foreach (ClipState state in Known)
            state.Stop();
    }

    public void Stop(string name) => this[name]?.Stop();

    public void Rewind()
    {
        ClipState? last = touched;
        foreach (ClipState state in Known)
            state.Time = 0;
        touched = last;
    }

    public void Rewind(string name)
    {
        if (this[name] is { } state)
            state.Time = 0;
    }

    /// <summary>
    /// Applies the current pose at once. If nothing is playing, uses the clip that was last started or whose time was last set. If there
    /// was none, uses the default clip.
    /// </summary>
    public void Sample()
    {
        if (Playing())
            Pose();
        else if ((touched ?? this[Default]) is { } state)
            Pose(state, 1);
        Apply();
    }

    public bool Playing()
    {
        foreach (ClipState state in Known)
            if (state.Enabled)
                return true;
        return false;
    }

    public bool Playing(string name) => this[name] is { Enabled: true };

    /// <summary>0 for a missing clip.</summary>
    public float Length(string name) => this[name]?.Length ?? 0;

    internal void Touch(ClipState state) => touched = state;

    private protected override void Switched(bool on)
    {
        if (on)
        {
            foreach (ClipState state in Known)
                state.Since = Clock.Now;
            if (PlaysByItself && !Playing())
                Play();
        }
        else if (!Obj.Active && !Activation.IsResting)
        {
            Stop();
        }
    }

    internal override void Advance()
    {
        if (!Playing())
            return;
        bool finished = false;
        foreach (ClipState state in Known)
            if (state.Enabled)
                finished |= state.Advance();
        Pose();
        Apply();
        RaiseEvents();
        if (finished)
            End();
    }

    private void End()
    {
        bool ended = false;
        // An event may have started the clip again, so its state is checked once more.
        foreach (ClipState state in Known)
        {
            if (!state.Enabled || !state.AtEnd)
                continue;
            state.Stop();
            ended = true;
        }
        if (ended)
            OnFinished.Run(this);
    }

    private void Pose()
    {
        // By index, because a clip may activate objects whose code calls `Add`.
        for (int i = 0; i < Known.Count; i++)
        {
            ClipState state = Known[i];
            if (!state.Enabled)
                continue;
            if (state.Weight > 0)
                Pose(state, state.Weight);
            else if (state.Fade < 0)
                state.Stop();
        }
    }

    private void Pose(ClipState state, float weight)
    {
        state.Binding ??= new(state.Clip, Transform, TargetOf);
        state.Binding.Pose(state.Place, weight);
        state.Binding.Drive(state.Place);
    }

    private void Apply()
    {
        foreach (PoseTarget target in posed)
            target.Apply();
    }

    private PoseTarget TargetOf(Transform transform)
    {
        if (!targets.TryGetValue(transform, out PoseTarget? target))
        {
            target = new(transform);
            targets.Add(transform, target);
            posed.Add(target);
        }
        return target;
    }

    private void RaiseEvents()
    {
        // By index, so that handlers can call `Add`.
        for (int i = 0; i < Known.Count; i++)
        {
            ClipState state = Known[i];
            if (!state.Enabled)
                continue;
            ClipEvent[] events = state.Clip.Events;
            if (events.Length == 0)
                continue;
            foreach (ClipEvent marked in events)
                if (state.Enabled && state.Passed(marked.Time))
                    Raise(state, marked);
            state.Heard();
        }
    }

    private void Raise(ClipState state, ClipEvent marked)
    {
        int given = marked.Argument == null ? 0 : 1;
        foreach (Component component in Obj.Components)
        {
            if (Handlers.Find(component.GetType(), marked.Method, given) is not { } method)
                continue;
            try
            {
                ParameterInfo[] parameters = method.GetParameters();
                object?[] arguments = Array.ConvertAll(parameters, static own => own.DefaultValue);
                if (given == 1)
                    arguments[0] = Convert.ChangeType(
                        marked.Argument,
                        parameters[0].ParameterType,
                        System.Globalization.CultureInfo.InvariantCulture
                    );
                method.Invoke(component, arguments);
            }
            catch (Exception error)
            {
                component.Fail(error is TargetInvocationException { InnerException: { } inner } ? inner : error, marked.Method);
            }
            return;
        }
        Log.Warning($"{Obj.Path}, clip \"{state.Name}\": no component here has a marked method \"{marked.Method}\" for {given} arguments.");
    }
}
