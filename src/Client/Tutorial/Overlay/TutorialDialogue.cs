namespace RuneClash.Tutorial;

/// <summary>
/// A character who speaks: his picture, and a text. If <see cref="_effect"/> is set, the text appears letter by letter. At present nobody
/// speaks, because there is no table of dialogues.
/// </summary>
public sealed class TutorialDialogue : Component
{
    /// <summary>Least number of letters per second. Longer texts are faster, so that they take one second at most.</summary>
    private const int SlowestWriting = 20;

    public UITexture? _tex;
    public UILabel? _text;
    public Typewriter? _effect;
    public ClipPlayer? _ani;
    public SceneObject? _bg;

    private TutorialDialogueProperty? shown;
    private Action? closeFunc;

    public enum Direction_State
    {
        None = 0,
        Ani_Start = 1,
        Wirte_Effect = 2,
        Wirte_Effect_End = 3,
        Ani_End = 4,
    }

    public Direction_State State { get; private set; }

    /// <param name="close">Called once, when the text is complete. Without a <paramref name="row"/> it is called at once.</param>
    public void Dialogue(TutorialDialogueProperty? row, Action? close)
    {
        shown = row;
        closeFunc = close;
        State = Direction_State.None;
        _text.Write("");
        if (row == null)
        {
            Close();
            return;
        }
        _bg.Show(row.BG_OFF == 0);
        if (_tex.IsAlive() && MainSystem.TextureManager.GetTexture(row.IMAGE) is { } picture)
        {
            _tex.mainTexture = picture;
            _tex.Resize(row.SIZE_WIDTH, row.SIZE_HEIGHT);
        }
        if (Plays(row.ANIMATION_START))
            State = Direction_State.Ani_Start;
        else
            Write();
    }

    public void DialogueEnd(Action? close)
    {
        closeFunc = close;
        State = Direction_State.Wirte_Effect_End;
        if (Plays(shown?.ANIMATION_END))
            State = Direction_State.Ani_End;
        else
            Close();
    }

    /// <summary>Shows the whole text when the player touches the screen.</summary>
    public void DialogueQuickText()
    {
        if (State == Direction_State.Wirte_Effect)
            _effect.OrNone()?.Finish();
    }

    [TrellisEventHandler]
    public void OnFinished_Animation()
    {
        if (State == Direction_State.Ani_Start)
            Write();
        else
            Close();
    }

    [TrellisEventHandler]
    public void OnFinished_Effect()
    {
        if (State != Direction_State.Wirte_Effect)
            return;
        State = Direction_State.Wirte_Effect_End;
        Close();
    }

    [TrellisEventHandler]
    public void OnClose() => Close();

    private void Write()
    {
        string text = StringTable.Get(shown!.TEXT);
        State = Direction_State.Wirte_Effect;
        _text.Write(text);
        if (_effect.IsAlive())
        {
            _effect.charsPerSecond = Math.Max(SlowestWriting, text.Length);
            _effect.ResetToBeginning();
        }
        if (_effect is not { isActive: true })
            OnFinished_Effect();
    }

    private bool Plays(string? clip) => !string.IsNullOrEmpty(clip) && _ani.IsAlive() && _ani.Play(clip);

    private void Close()
    {
        Action? then = closeFunc;
        closeFunc = null;
        then?.Invoke();
    }
}
