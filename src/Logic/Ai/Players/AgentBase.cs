namespace K.Logic.BT;

/// <summary>A part of an AI player that runs a behaviour tree of its own.</summary>
public abstract class AgentBase
{
    protected UserAi userAI = null!;
    private BT_Root? btRoot;

    public BT_Root? BT => btRoot;

    public void InitAgent(UserAi userAI) => this.userAI = userAI;

    /// <summary>
    /// Returns false only if the name is empty. If the file is missing or invalid, the tree is empty and the agent does nothing.
    /// </summary>
    public bool LoadAI(string filePathName)
    {
        if (filePathName.Length == 0)
            return false;
        btRoot = BT_Root.LoadBehaviorTree(filePathName);
        btRoot.Initialize(userAI.GameUser);
        return true;
    }

    public void OnUpdate(float deltaTime, GameMain gameMain) => btRoot?.OnUpdateTick(deltaTime, gameMain);

    public void ResetRunState() => btRoot?.ResetRunStateForTick();
}

/// <summary>Decides when an AI player plays a card, and which one.</summary>
public sealed class AgentJudge : AgentBase
{
    private readonly FieldAnalysis fieldAnalysis = new();
    private readonly RecommandCardAnalysis recommandCardAnalysis = new();

    public FieldAnalysis FieldAnalysis => fieldAnalysis;

    public RecommandCardAnalysis RecommandCardAnalysis => recommandCardAnalysis;

    public bool LoadAI_FileName(string judgeFile) => LoadAI(LogicMain.ResourceLoader.GetAiPath() + judgeFile + ".json");

    public void InitComponent() => recommandCardAnalysis.InitRecommand();

    public void ResetJudge()
    {
        fieldAnalysis.ResetAnalysis();
        recommandCardAnalysis.ResetAnalysis();
    }
}
