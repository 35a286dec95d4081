namespace RuneClash.Battle;

/// <summary>Covers the squares on which the selected card can't be played.</summary>
public sealed class SpawnAreaManager : Component
{
    private static readonly int EmissiveColor = Material.PropertyId("_EmisColor");
    private static SpawnAreaManager? instance_;

    public Color unWalkable;
    public Color unWalkableWithoutBloom;
    public SpawnTile? TeamAreaTile;
    public SpawnTile? neturalTeamAreaTile;

    private GameMain? gameMain_;
    private enumTeam myTeam;
    private bool onInit;

    /// <summary>null outside a battle.</summary>
    public static SpawnAreaManager? Instance => instance_.OrNone();

    public SpawnArea? SPAWN_AREA => gameMain_?.SpawnArea_;

    public void OnInit(GameMain gameMain)
    {
        if (!onInit)
        {
            onInit = true;
            gameMain_ = gameMain;
            SceneObject? template = K.ResourceManager.Load<SceneObject>(K.Resources.GetSpawnAreaTIle("0", "spawn_area_tile"));
            // all tiles share one material, so set the colour only once
            if (template?.Below<MeshView>(true) is { SharedMaterials: [var shared, ..] })
                shared.SetColor(EmissiveColor, UserData.Option_Quality == (int)enumQuality.High ? unWalkable : unWalkableWithoutBloom);
            NodeContainor nodes = gameMain.NodeContainor_;
            TeamAreaTile.OrNone()?.Init(nodes.width, nodes.depth, nodes.mapNode, template);
            neturalTeamAreaTile.OrNone()?.Init(nodes.width, nodes.depth, nodes.mapNode, template);
            myTeam = gameMain.UserManager_.BottomTeam;
        }
        HideArea();
    }

    /// <summary>
    /// Shows the covered squares for cards of the player's own team, or for neutral cards (<see cref="enumCardType.SPELL_SUMMON"/>). With
    /// any other `team`, hides both.
    /// </summary>
    /// <param name="isVisible">Not used.</param>
    public void Show(enumTeam team, bool isVisible)
    {
        SetShown(TeamAreaTile, team == myTeam);
        SetShown(neturalTeamAreaTile, team == enumTeam.Neutral);
    }

    public void HideArea() => Show(enumTeam.Unknown, false);

    public void OnReset()
    {
        SPAWN_AREA?.Reset();
        HideArea();
    }

    public void Refresh(enumTeam team, int[][]? dragableMap, int[][]? basicDragableMap)
    {
        if (!onInit)
            return;
        CardProperty? dragged = SceneGame.Instance?.GetGameCardMgr(team)?.SelectGameCard?.inGameCardData?.CardProp;
        if (dragged != null && SPAWN_AREA?.CheckUseSpawnBasic(dragged, gameMain_!) == true)
            dragableMap = basicDragableMap;
        if (team == enumTeam.Neutral)
            RefreshSpwanTile(team, dragableMap, neturalTeamAreaTile);
        else if (team == myTeam)
            RefreshSpwanTile(team, dragableMap, TeamAreaTile);
    }

    public void RefreshSpwanTile(enumTeam team, int[][]? dragableMap, SpawnTile? tile)
    {
        if (dragableMap == null || !tile.IsAlive() || gameMain_?.NodeContainor_ is not { mapNode: { } map } nodes)
            return;
        for (int z = 0; z < nodes.depth; z++)
        for (int x = 0; x < nodes.width; x++)
            tile.SetAttribute(x, z, map[x][z].walkable && GameLevel.GetBoolTeamBitDragable(dragableMap[x][z], team));
        tile.Apply();
    }

    /// <summary>
    /// Checks again whether the dragged card can be played where it is. Called when the squares on which cards can be played were
    /// calculated again.
    /// </summary>
    public void CheckCardDrop(enumTeam team)
    {
        // no hand belongs to the neutral team, and neutral cards are in the player's own hand
        if (SceneGame.Instance is not { } scene)
            return;
        GameCardManager? hand = team == enumTeam.Neutral ? scene.bottomCardMgr : scene.GetGameCardMgr(team);
        hand.OrNone()?.CheckCardDrop(true);
    }

    protected override void HookCreated()
    {
        onInit = false;
        instance_ = instance_.OrNone() ?? this;
    }

    protected override void HookDestroyed()
    {
        if (gameMain_?.PlayMode_ is not (null or enumPlayMode.Max))
            SPAWN_AREA?.Reset();
        if (instance_ == this)
            instance_ = null;
    }

    private static void SetShown(SpawnTile? tile, bool on) => tile.Show(on);
}
