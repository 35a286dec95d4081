using System.Globalization;
using HalyardAI.Network;
using K.Logic.AI_ML;
using K.NetworkPackets;
using Action = K.Logic.AI_ML.Action;

namespace HalyardAI;

/// <summary>
/// Lets a model server play one side of a battle. That is another program, which chooses the actions with an AI model. It is asked at most
/// once a second of match time.
/// </summary>
public sealed class Halyard : IAI
{
    private readonly object asyncActionResponseLocker = new();
    private Action? asyncActionResponse;

    public Halyard(
        string address,
        int minTimeoutMs,
        bool useAutomaticTimeoutAdjustment,
        bool isAsync,
        bool applyHeuristicSkillFilter,
        bool allowRemote = false
    )
    {
        GameID = Guid.NewGuid().ToString("N") + DateTime.Now.ToString(CultureInfo.InvariantCulture);
        IsAsync = isAsync;
        FeatureProcessor = new Feature.Feature(GameID, applyHeuristicSkillFilter);
        TetherConnector = new TetherConnector(address, minTimeoutMs, allowRemote);
        if (useAutomaticTimeoutAdjustment)
            TetherConnector.AutomaticTimeoutSetter(FeatureProcessor);
    }

    public TetherConnector TetherConnector { get; }

    public Feature.Feature FeatureProcessor { get; }

    public bool IsAsync { get; }

    public string GameID { get; }

    /// <summary>
    /// The answer of the server, which waits here until the simulation takes it. While there is one, later answers are ignored. null
    /// removes it.
    /// </summary>
    public Action? AsyncActionResponse
    {
        get
        {
            lock (asyncActionResponseLocker)
                return asyncActionResponse;
        }
        set
        {
            lock (asyncActionResponseLocker)
            {
                if (value == null || asyncActionResponse == null)
                    asyncActionResponse = value;
            }
        }
    }

    public void Initialize(PlayerList.Player player, PlayerList.Player? otherPlayer) =>
        FeatureProcessor.InitInfos(player.deck, otherPlayer?.deck, (enumTeam)player.team, player.uid);

    public bool CanAction(GameMain gameMain) => (IsAsync && AsyncActionResponse != null) || gameMain.Rule_.RemainTimeMs % 1000 == 0;

    public Action? DoAction(Observations observations, AvailableActions availableActions)
    {
        Action? waiting = IsAsync ? AsyncActionResponse : null;
        if (waiting != null)
        {
            AsyncActionResponse = null;
            return waiting;
        }
        if (availableActions.actions.Count == 0)
            return null;
        Feature.CombinedStatus status = FeatureProcessor.ProcessInfos(observations, availableActions);
        if (!IsAsync)
            return TetherConnector.QueryModelSync(status);
        TetherConnector.QueryModelAsync(status, this);
        return null;
    }
}
