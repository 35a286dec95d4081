namespace RuneClash.Battle;

/// <summary>
/// Shows messages about the state of the battle in the order of their priority. Each is shown only once in a battle, except
/// `AndroidBackButton`.
/// </summary>
public sealed class InGameMessage : Component
{
    /// <summary>Seconds before the end of a message at which it begins to disappear.</summary>
    private const float Leaving = 0.6f;

    /// <summary>
    /// Seconds that a message without a second line is shown. Any other message is shown at least this long when a more urgent one waits.
    /// </summary>
    private const float Shortest = 1.5f;

    public enum enumMessageType
    {
        None = -1,
        MainIsUnderAttack = 0,

        /// <summary>The opponent leads clearly.</summary>
        LessThan30Percent = 1,

        /// <summary>The player leads clearly.</summary>
        MoreThan30Percent = 2,

        /// <summary>Tells a player who has pressed the back key in an online battle that the battle goes on.</summary>
        AndroidBackButton = 3,
    }

    public enum InGameMessageToastPriority
    {
        /// <summary>Interrupts the message that is shown. No message has this priority.</summary>
        TheBest = 0,
        High = 1,
        Medium = 2,
        Low = 3,
    }

    [Flags]
    public enum InGameMessageToastFlag
    {
        None = 0,
        MainIsUnderAttack = 2,
        LessThan30Percent = 4,
        MoreThan30Percent = 8,
        All = MainIsUnderAttack | LessThan30Percent | MoreThan30Percent,
    }

    private const string AlarmSound = "sound/UI/alarm";

    public SceneObject? subObj;
    public UILabel? mainLabel;
    public UILabel? subLabel;
    public HandlerList startEventDelegate = new();
    public HandlerList endEventDelegate = new();

    private readonly List<InGameMessage_ToastItem> items = [];
    private InGameMessage_ToastItem? current;
    private GameMain? match;

    // messages that were already added or are not allowed in this battle
    private InGameMessageToastFlag refused;
    private float tickTime;
    private float? heightOverSub;
    private bool playEndTween;

    private sealed record InGameMessage_ToastItem(enumMessageType type, InGameMessageToastPriority priority, string main, string sub);

    public void Init(GameMain? match)
    {
        this.match = match;
        Init();
    }

    public bool IsShowAllMessageByGameMode() => match is { IsMulti: true };

    public void AddInGameMessage(enumMessageType type)
    {
        if (type == enumMessageType.None || match is { IsGameOver: true } || !CheckInGameToastEnableRank(type))
            return;
        InGameMessageToastFlag flag = GetFlag(type);
        if ((refused & flag) != 0)
        {
            if (current == null)
                Hide();
            return;
        }
        refused |= flag;
        if (current?.type == type || items.Exists(item => item.type == type))
            return;
        InGameMessage_ToastItem item = new(type, GetPriority(type), StringTable.Get(GetMainText(type)), StringTable.Get(GetSubText(type)));
        int place = items.FindIndex(other => other.priority > item.priority);
        items.Insert(place < 0 ? items.Count : place, item);
        if (current == null)
            OnStart();
        else if (!IsInterceptPriority(current.priority) && IsInterceptPriority(item.priority))
            Next();
    }

    public void CloseInGameMessage()
    {
        ResetData();
        Hide();
    }

    public void ResetData()
    {
        tickTime = 0;
        playEndTween = false;
        items.Clear();
        current = null;
    }

    public void Show() => Obj.SetActive(true);

    public void Hide() => Obj.SetActive(false);

    /// <summary>The configuration can limit these messages to players of low rank. `AndroidBackButton` is for everyone.</summary>
    public bool CheckInGameToastEnableRank(enumMessageType type) =>
        GetFlag(type) == InGameMessageToastFlag.None
        || (match is { IsEditorTest: true } ? 1 : MainSystem.userData.TopRank) < DB.Instance.ConfigData.INGAME_TOAST_RANK_LIMITED;

    public static bool IsInterceptPriority(InGameMessageToastPriority priority) => priority == InGameMessageToastPriority.TheBest;

    public static InGameMessageToastFlag GetFlag(enumMessageType type) =>
        type switch
        {
            enumMessageType.MainIsUnderAttack => InGameMessageToastFlag.MainIsUnderAttack,
            enumMessageType.LessThan30Percent => InGameMessageToastFlag.LessThan30Percent,
            enumMessageType.MoreThan30Percent => InGameMessageToastFlag.MoreThan30Percent,
            _ => InGameMessageToastFlag.None,
        };

    public static InGameMessageToastPriority GetPriority(enumMessageType type) =>
        type switch
        {
            enumMessageType.MainIsUnderAttack => InGameMessageToastPriority.High,
            enumMessageType.LessThan30Percent or enumMessageType.MoreThan30Percent => InGameMessageToastPriority.Medium,
            _ => InGameMessageToastPriority.Low,
        };

    public static string GetMainText(enumMessageType type) =>
        type switch
        {
            enumMessageType.MainIsUnderAttack => "TXT_INGAMEMESSAGE_MAINATTACK",
            enumMessageType.LessThan30Percent => "TXT_INGAMEMESSAGE_LESSTHAN30PERCENT",
            enumMessageType.MoreThan30Percent => "TXT_INGAMEMESSAGE_MORETHAN30PERCENT",
            enumMessageType.AndroidBackButton => "TXT_INGAMEMESSAGE_ANDROIDBACKBUTTON",
            _ => "",
        };

    public static string GetSubText(enumMessageType type) =>
        type switch
        {
            enumMessageType.MainIsUnderAttack => "TXT_INGAMEMESSAGE_SUB_MAINATTACK",
            enumMessageType.LessThan30Percent => "TXT_INGAMEMESSAGE_SUB_LESSTHAN30PERCENT",
            enumMessageType.MoreThan30Percent => "TXT_INGAMEMESSAGE_SUB_MORETHAN30PERCENT",
            _ => "",
        };

    /// <summary>Seconds that a message is shown. One without a second line is shorter, so it needs less time.</summary>
    public static float GetTickTime(enumMessageType type) => IsUseSubObject(type) ? DB.Instance.ConfigData.INGAMEMESSAGE_SECOND : Shortest;

    public static bool IsUseSubObject(enumMessageType type) => GetSubText(type) != "";

    protected override void HookFrame()
    {
        if (current == null)
            return;
        tickTime -= Clock.Delta;
        if (!playEndTween && tickTime <= Leaving)
        {
            playEndTween = true;
            endEventDelegate.Run(this);
        }
        bool isMoreUrgentWaiting = items.Count > 0 && items[0].priority < current.priority;
        if (tickTime <= 0 || (isMoreUrgentWaiting && GetTickTime(current.type) - tickTime >= Shortest))
            Next();
    }

    private void Init()
    {
        // Only players in online battles get these messages, not spectators and not players in practice.
        refused = match is { IsMulti: true, IsCantControl: false } ? InGameMessageToastFlag.None : InGameMessageToastFlag.All;
        CloseInGameMessage();
    }

    private void OnStart()
    {
        current = items.Count > 0 ? items[0] : null;
        if (current != null)
        {
            items.RemoveAt(0);
            tickTime = GetTickTime(current.type);
            playEndTween = false;
            subObj.Show(current.sub != "");
            if (mainLabel.IsAlive())
            {
                mainLabel.text = current.main;
                // without a second line, the first one is centred
                heightOverSub ??= mainLabel.Transform.LocalPosition.Y;
                mainLabel.Transform.LocalPosition = mainLabel.Transform.LocalPosition with
                {
                    Y = current.sub == "" ? 0 : heightOverSub.Value,
                };
            }
            subLabel.Write(current.sub);
            if (current.type == enumMessageType.MainIsUnderAttack)
                AudioManager.PlayEtc2D(AlarmSound, false);
        }
        Show();
        startEventDelegate.Run(this);
    }

    private void Next()
    {
        tickTime = 0;
        if (match is { IsGameOver: true })
            Init();
        else if (items.Count > 0)
            OnStart();
        else
            CloseInGameMessage();
    }
}
