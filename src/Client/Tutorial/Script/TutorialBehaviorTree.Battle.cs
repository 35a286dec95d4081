/*
 * Carries out the nodes that RegistBT_Callback hooks to the on_BT_ methods here. A node's data
 * names its target, which is found as a unit through Match or as a named object through Names; if
 * the target is missing, a node usually does nothing. ShowObject keeps what it creates in
 * ui_loadedObjectList, whose contents Clear destroys. The mark that on_BT_Position stores in
 * placed is moved again by FollowBoard on each OnUpdate that isn't paused. No handler here calls
 * EndBTProcess.
 */
using K.Logic.BT;

namespace RuneClash.Tutorial;

// Nodes of a script that show, move or animate something, most of them on the board.
public sealed partial class TutorialBehaviorTree
{
    // in seconds
    private const float LongestEffect = 3;
    private const float CrossFade = 0.3f;
    /// <summary>
    /// Turns the whole milliseconds of a script into seconds: 1500 becomes 1.5.
    /// </summary>
    private const float Millisecond = 0.001f;

    /// <summary>The bloom of the battle's camera before the first change; null until then.</summary>
    private BT_ExportPostEffectData? orignData;

    /// <summary>A part of the interface and the point of the board over which it stays; null until a node places one.</summary>
    private (SceneObject Part, Vec3 Point)? placed;

    private static SceneGame? Scene => SceneGame.Instance;

    /// <summary>
    /// Gives null for a missing unit and for one whose actor isn't a UnitActorForGantry, so callers
    /// must allow for null.
    /// </summary>
    private static UnitActor? ActorOf(Unit? unit) => (unit?.Actor as UnitActorForGantry)?.Actor;

    /// <summary>
    /// An empty name gives null without a search. on_BT_Fx depends on that to play an effect that
    /// belongs to no unit.
    /// </summary>
    private static Unit? FindUnit(string name) => name == "" ? null : Match.UnitManager_?.FindUnitbyUnitSerialName(name);

    private static void on_BT_Action(BT_Action node)
    {
        BT_ExportActionData data = node.btData;
        // Actions without a case, such as UseCardByMe, have no effect here.
        switch (data.action)
        {
            case BT_ActionTypes.ObjAnimationPlay:
                PlayClip(data);
                break;
            // Here intParam2 is the visibility, 0 for hidden, so HudOf, which reads it as part of
            // the target, can't be used.
            case BT_ActionTypes.ObjActive:
                BT_Util.GetTargetUnit(Match, 0, (BT_CardUseTarget)data.intParam1, data.stringParam1)?.SetVisibleUnit(data.intParam2 != 0);
                break;
            case BT_ActionTypes.UI_PlayerHPBar_Produce:
                Scene
                    ?.inGameUI.OrNone()
                    ?.GetUserInfo((BT_CardUseTarget)data.intParam1)
                    ?.Init_TutorialTopHPBar(data.floatParam1, data.floatParam2, data.floatParam3);
                break;
            case BT_ActionTypes.UI_UnitHUD_ChangeHUDDataMode:
                HudOf(data)?.SetTutorialDisplayDataType((UnitHud.HUD_DisplayDataType)data.intParam3, true);
                break;
            case BT_ActionTypes.UI_UnitHUD_Produce:
                HudOf(data)?.SetTutorialDisplayData(data.floatParam1, data.floatParam2, data.floatParam3);
                break;
        }

        static UnitHud? HudOf(BT_ExportActionData data) =>
            ActorOf(BT_Util.GetTargetUnit(Match, data.intParam2, (BT_CardUseTarget)data.intParam1, data.stringParam1))?.Hud.OrNone();
    }

    private static void PlayClip(BT_ExportActionData data)
    {
        // The path in stringParam3 is searched only if the name isn't known yet. FindInScene then
        // registers the name.
        if (
            (Names.FindObject<ClipPlayer>(data.stringParam1) ?? FindInScene(data.stringParam1, data.stringParam3)) is not { } player
            || player[data.stringParam2] is not { } clip
        )
            return;
        bool isReverse = data.intParam1 != 0;
        player.Stop();
        // Set in both directions, because an earlier reversed run leaves -1 on the clip.
        clip.Speed = isReverse ? -1 : 1;
        // At speed -1 the time runs down towards 0, so the clip has to start at its end; from 0
        // there would be nothing left to play.
        if (isReverse)
        {
            clip.Time = clip.Length;
            player.Play(data.stringParam2);
        }
        else
        {
            player.CrossFade(data.stringParam2, CrossFade);
        }
    }

    /// <summary>Finds an animated object of the scene at this path or below it, and gives it a name for the next nodes.</summary>
    /// <param name="path">Names from a top-level object of the scene down, separated by `/`.</param>
    private static ClipPlayer? FindInScene(string name, string path)
    {
        if (path == "" || Engine.FindAll<ClipPlayer>(true).Find(one => IsBelow(one.Transform, path.Split('/'))) is not { } player)
            return null;
        if (name != "")
            (player.Obj.Get<TutorialObjects>() ?? player.Obj.Add<TutorialObjects>()).RegistObj(name, player.Obj);
        return player;
    }

    /// <summary>
    /// Collects the names from the top-level object down to this part and compares the first ones
    /// with the path. For Field/Gate/Door, the path Field/Gate matches, but Gate alone doesn't,
    /// since the comparison starts at the top. A path longer than the part's own never matches.
    /// </summary>
    private static bool IsBelow(Transform? part, string[] path)
    {
        List<string> names = [];
        for (; part != null; part = part.Parent)
            names.Insert(0, part.Obj.Name);
        return names.Take(path.Length).SequenceEqual(path);
    }

    private static void on_BT_Fx(BT_Fx node)
    {
        BT_ExportFxData data = node.btData;
        // Without a unit that has an actor, the offset itself is the position. An effect that
        // follows gets the actor's transform along with the offset and rotation of the node.
        // Otherwise it plays where the unit stands now, and the node's offset and rotation are not
        // used.
        if (FindUnit(data.objectName) is not { Actor: not null } unit)
            EffectController.Play(data.prefabPath, 1, data.offset, K.Quaternion.identity, new(1, 1, 1), LongestEffect);
        else if (data.followObject && ActorOf(unit) is { } actor)
            EffectController.Play(data.prefabPath, 1, data.offset, data.rot, new(1, 1, 1), actor.Transform, LongestEffect);
        else
            EffectController.Play(data.prefabPath, 1, unit.Position, unit.LocalRotation, new(1, 1, 1), LongestEffect);
    }

    private static void on_BT_SpeechBubble(BT_SpeechBubble node)
    {
        GameUserManager users = Match.UserManager_;
        Unit? speaker = node.btData.targetType switch
        {
            BT_SpeechBubbleTargetTypes.MyHr => users?.GetUserWithTeam(users.MyTeam)?.HrUnit,
            BT_SpeechBubbleTargetTypes.EnemyHr => users?.GetUserWithTeam(users.MyTeam.EnemyTeam())?.HrUnit,
            _ => FindUnit(node.btData.objectName),
        };
        ActorOf(speaker)?.ShowSpeechBubble(node.btData.stringKey);
    }

    /// <summary>Places a part of the interface over a point of the board.</summary>
    private void on_BT_Position(BT_Position node)
    {
        if (Names.FindObject(node.btData.objectName) is not { } part)
            return;
        // The node holds the names of two script values, which are read once, here. Only one mark
        // is kept, so a later node replaces it, and the former part is no longer moved.
        placed = (part, new Vec3(btRoot!.GetValue_Float(node.btData.floatStringX), 0, btRoot.GetValue_Float(node.btData.floatStringZ)));
        FollowBoard();
    }

    /// <summary>The board moves on the screen when the player zooms or resizes the window.</summary>
    private void FollowBoard()
    {
        if (placed is { } mark && mark.Part.IsAlive() && Scene is { } scene)
            mark.Part.Transform.Position = scene.Get2DPosition(mark.Point, Vec3.Zero);
    }

    private void on_BT_PostEffect(BT_PostEffect node)
    {
        BT_ExportPostEffectData data = node.btData;
        if (data.type != BT_PostEffectTypes.Bloom || GameCameraPostEffect.Instance is not { bloom: { } bloom } camera)
            return;
        // Only the first change saves the bloom. If the threshold goes from 0.8 to 0.5 and then to
        // 0.3, restoring gives 0.8, not 0.5. A restore before any change finds null and does
        // nothing.
        if (!data.restore)
            orignData ??= new()
            {
                type = BT_PostEffectTypes.Bloom,
                param1 = bloom.Threshold,
                param2 = bloom.Intensity,
                param3 = bloom.BlurSize,
                intParam1 = bloom.BlurIterations,
            };
        if ((data.restore ? orignData : data) is { } wanted)
            camera.ApplyBloomWithBTData(wanted);
    }

    private void on_BT_Visible(BT_Visible node, GameMain match)
    {
        BT_ExportVisibleData data = node.btData;
        switch (data.type)
        {
            // The key joins prefab and object name, so one prefab can be shown at several objects
            // at once. To hide it, a node must give the same two names.
            case BT_VisibleTypes.UIPrefab:
                ShowObject(
                    $"{data.prefabPath}_{data.objectName}",
                    data.prefabPath,
                    data.visible,
                    Names.FindObject(data.objectName)?.Transform
                );
                break;
            case BT_VisibleTypes.GameObject when data.objectName != "Main_Skip" || !IsSkipHidden:
                Names.FindObject(data.objectName).Show(data.visible);
                break;
            // Showing needs the unit's HUD as parent. Hiding must work without it, because the
            // unit may be gone by then.
            case BT_VisibleTypes.HudToolTip when !data.visible || ActorOf(FindUnit(data.objectName))?.Hud.OrNone() != null:
                ShowObject(
                    $"{data.prefabPath}_{data.objectName}",
                    data.prefabPath,
                    data.visible,
                    ActorOf(FindUnit(data.objectName))?.Hud?.Transform
                );
                break;
            case BT_VisibleTypes.CardPreview when Scene?.bottomCardMgr.OrNone() is { PreviewCard: { } preview } hand:
                preview.SetCard(data.visible ? hand.SelectGameCard : null);
                preview.SetVislbe(data.visible);
                break;
            case BT_VisibleTypes.GuideIndicator_Ready or BT_VisibleTypes.GuideIndicator_Go:
                ShowIndicator(data, data.prefabPath);
                ShowIndicator(data, data.prefabPath2);
                if (data.type == BT_VisibleTypes.GuideIndicator_Go)
                    match.lastGuidePos = new(match.Simulator_.CurrentPlayTimeMs, data.guidePos);
                break;
            // The call in the condition already shows or hides the mark. It returns null when
            // hiding, so OnInit runs only for a mark that is shown.
            case BT_VisibleTypes.GuideSuccess when ShowOnField(data.prefabPath, data.visible, data.guidePos) is { } mark:
                mark.Get<GuideSuccess>()?.OnInit(data.guideSuccess, data.guideTime);
                break;
            case BT_VisibleTypes.GuideToolTip when match.NodeContainor_?.GetPathNode(data.intParam3, data.intParam2) is { } cell:
                ShowOnField(data.prefabPath, data.visible, new(cell.xCoord, GameConfig.Instance.GroundY, cell.zCoord))
                    ?.Get<GuideIndicator>()
                    ?.OnInit(data.type, data.stringParam1, data.intParam1 * Millisecond);
                break;
            case BT_VisibleTypes.UnitHud:
                GameConfig.Instance.SetHudTeamState((enumTeam)data.intParam2, data.visible);
                match.UnitManager_?.CallbackUnits(
                    data.objectName,
                    unitId: data.intParam1,
                    (enumTeam)data.intParam2,
                    unit => unit.Actor?.Hud_FadeInOut(data.intParam3 * Millisecond, !data.visible)
                );
                break;
        }
    }

    private static bool IsSkipHidden =>
        TutorialManager.Instance is { } manager && MainSystem.Manifest_.development.is_tuto_skip_hide.Contains(manager.CurrentTutorialId);

    private void ShowIndicator(BT_ExportVisibleData data, string path) =>
        ShowOnField(path, data.visible, data.guidePos)?.Get<GuideIndicator>()?.OnInit(data.type, data.guideStr, data.guideTime);

    /// <summary>Shows or hides a mark over a point of the board.</summary>
    private SceneObject? ShowOnField(string path, bool isShown, K.Vector3 at)
    {
        // The path alone is the key, so showing the same path again moves the existing mark
        // instead of adding a second one.
        if (Scene is not { } scene || ShowObject(path, path, isShown, scene.inGameUI.OrNone()?.Transform) is not { } mark)
            return null;
        mark.Transform.Position = scene.Get2DPosition(at.ToVector3_Gantry(), Vec3.Zero);
        return mark;
    }

    /// <summary>Shows or hides an object that is created when it is first shown.</summary>
    /// <returns>null when the object is hidden or can't be loaded.</returns>
    private SceneObject? ShowObject(string key, string path, bool isShown, Transform? parent)
    {
        if (path == "")
            return null;
        // Hiding something that was never shown loads nothing. The parent counts only at creation;
        // later calls just switch the object on or off.
        if (ui_loadedObjectList.GetValueOrDefault(key).OrNone() is not { } part)
        {
            if (!isShown || K.ResourceManager.Load<Blueprint>(path) is not { } layout)
                return null;
            ui_loadedObjectList[key] = part = parent == null ? Engine.Copy(layout.Root, null) : UiTree.Add(parent, layout);
        }
        part.SetActive(isShown);
        return isShown ? part : null;
    }
}
