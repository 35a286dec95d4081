namespace K.Logic.BT;

/// <summary>Waits until a certain scene is active.</summary>
public sealed class BT_TriggerScene(BT_ExportTriggerSceneData data) : BT_StepNode(data)
{
    public readonly BT_ExportTriggerSceneData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.TriggerScene;

    public bool Check(GameMain gameMain) => gameMain.Trigger_.SceneEvent_.onEnterScene?.Invoke(this) ?? false;

    protected override bool Work(float deltaTime, GameMain gameMain) => Check(gameMain);
}

/// <summary>Waits until a certain window is on top, or until something happens in a window.</summary>
public sealed class BT_TriggerUI(BT_ExportTriggerUIData data) : BT_ListeningNode(data)
{
    public readonly BT_ExportTriggerUIData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.TriggerUI;

    /// <summary>
    /// True if the client reports the event once, when it happens. False if the node waits for a window or page, which is checked in every
    /// update.
    /// </summary>
    private bool IsEvent =>
        btData.type is (>= BT_TriggerUITypes.BTN_Battle and < BT_TriggerUITypes.Popup_DeckSelector) or BT_TriggerUITypes.Main_Touch;

    public bool Check(GameMain gameMain) => gameMain.Trigger_.UiEvent_.onEnterUI?.Invoke(this) ?? false;

    protected override bool Work(float deltaTime, GameMain gameMain) => Check(gameMain) || selfLastStatus == RunState.Success;

    protected override void OnDone(GameMain gameMain) => RegistTriggerCallback(gameMain, true);

    public override void RegistTriggerCallback(GameMain gameMain, bool unRegsist)
    {
        if (IsEvent)
            BT_Util.SetListener(ref gameMain.Trigger_.UiEvent_.onTriggerUI, UIEvent_onTriggerUI, unRegsist);
    }

    public void UIEvent_onTriggerUI(BT_TriggerUITypes type)
    {
        if (type == btData.type)
            selfLastStatus = RunState.Success;
    }
}
