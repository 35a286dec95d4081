/*
 * Turns nodes into calls to the overlay window, the toasts and the sound, and on_BT_OnlyInput into
 * the lists of TutorialManager that limit input. What is shown in PopupTutorial goes through
 * OnOverlay, which opens the window if needed; HideOverlay only acts on one that exists. Named
 * objects are looked up first, and if none is found for a highlight, finger or text, this is
 * logged and the overlay stays as it is. A node that has to wait passes its EndBTProcess along as
 * a callback, while others that need it call it themselves.
 */
using K.Logic.BT;
using RuneClash.Lobby;

namespace RuneClash.Tutorial;

// Nodes that show something over the screen, play sounds, or limit what the player can touch. At a BT_WaitingNode the script waits until
// EndBTProcess is called, so call it even if there is nothing to show. The other nodes don't wait.
public sealed partial class TutorialBehaviorTree
{
    /// <summary>
    /// All the events that the single word "drag" in a node's funcList stands for.
    /// </summary>
    private static readonly string[] DragEvents = ["OnPress", "OnDragStart", "OnDragOver", "OnDrag", "OnDragOut", "OnDragEnd"];

    /// <summary>Opens the overlay window, then shows something in it.</summary>
    private static void Overlay(Action<PopupTutorial> show) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupTutorial>(window =>
        {
            if (window.GetUI<PopupTutorial>() is { } view)
                show(view);
        });

    /// <summary>Shows something in the overlay window. Opens it only if it isn't shown yet.</summary>
    private static void OnOverlay(Action<PopupTutorial> show)
    {
        if (PopupTutorial.Shown is { } view)
            show(view);
        else
            Overlay(show);
    }

    /// <summary>
    /// Uses Made, not Shown, and does nothing if it is null, so hiding never opens the window.
    /// </summary>
    private static void HideOverlay(PopupTutorial.TutorialUIType type) => PopupTutorial.Made?.Hide(type, true);

    /// <summary>Logs that an object is missing. The player may have left its screen in the middle of a lesson.</summary>
    private static void LogMissingObject(BT_Component node, string name) =>
        Log.Info($"Lesson: node {node.NodeId} points at \"{name}\", which is not on the screen");

    private static void on_BT_Dialog(BT_Dialogue node)
    {
        if (node.btData.visible)
        {
            // The view gets EndBTProcess and so decides when the script goes on. Hiding, below,
            // ends the node at once.
            OnOverlay(view => view.Dialogue(DB.Instance.FindTutorialDialogueProperty(node.btData.id), node.EndBTProcess));
            return;
        }
        HideOverlay(PopupTutorial.TutorialUIType.Dialogue);
        node.EndBTProcess();
    }

    private static void on_BT_DialogEnd(BT_DialogueEnd node) => OnOverlay(view => view.DialogueEnd(node.EndBTProcess));

    private static void on_BT_Highlight(BT_Highlight node)
    {
        BT_ExportHighlightData data = node.btData;
        if (!data.visible)
        {
            HideOverlay(PopupTutorial.TutorialUIType.Highlight);
            return;
        }
        List<SceneObject> parts = Names.FindObjects(data.nameList, data.slotList, data.inContainerList);
        // Logged only if nothing at all was found; otherwise the cutout is made for the parts
        // there are.
        if (parts.Count == 0)
            LogMissingObject(node, string.Join(", ", data.nameList));
        else
            OnOverlay(view =>
                view.Cutout(parts, data.addValueSize, data.texNameList, data.duration, data.fixWidget, data.edge, data.deleteComponentList)
            );
    }

    private static void on_BT_Finger(BT_Finger node)
    {
        BT_ExportFingerData data = node.btData;
        // Ended before anything else, so that none of the ways out below can leave the script
        // waiting. The finger stays while the next nodes run.
        node.EndBTProcess();
        if (!data.visible)
        {
            HideOverlay(PopupTutorial.TutorialUIType.Finger);
            return;
        }
        bool drags = data.type != 0;
        Vec2 from = new(data.fromX, data.fromY);
        Vec2 offset = new(data.offsetX, data.offsetY);
        // Without an object name, fromX and fromY are the position itself and the offset is
        // ignored. With one, the finger is placed by the object and the offset, and the from and
        // to values are ignored.
        if (data.objectName == "")
            OnOverlay(view =>
            {
                if (drags)
                    view.Finger(from, new(data.toX, data.toY), data.angle, data.duration);
                else
                    view.Finger_Tab(from);
            });
        else if (Names.FindObject(data.objectName) is not { } part)
            LogMissingObject(node, data.objectName);
        else
            OnOverlay(view =>
            {
                if (drags)
                    view.Finger(part, Names.FindObject(data.toObjectName), offset, new(data.distX, data.distY), data.angle, data.duration);
                else
                    view.Finger_Tab(part, offset);
            });
    }

    private void on_BT_TutorialText(BT_TutorialText node)
    {
        BT_ExportTutorialTextData data = node.btData;
        node.EndBTProcess();
        // Set before the object is looked up, so a text whose object is missing counts too. A
        // later node that hides the text doesn't reset it.
        HasSpoken |= data.visible;
        if (!data.visible)
            HideOverlay(PopupTutorial.TutorialUIType.Text);
        else if (data.objectName == "")
            OnOverlay(view => view.Text(StringTable.Get(data.text), new(data.x, data.y), data.fontSize, data.anchor, data.bg));
        else if (Names.FindObject(data.objectName) is not { } part)
            LogMissingObject(node, data.objectName);
        else
            OnOverlay(view =>
                view.Text(StringTable.Get(data.text), part, new(data.offsetX, data.offsetY), data.fontSize, data.anchor, data.bg)
            );
    }

    private static void on_BT_TutorialScript(BT_TutorialScript node) =>
        MainSystem.SetVisible_TutorialScript(DB.Instance.FindTutorialScriptProperty(node.btData.id), node.btData.visible);

    private static void on_BT_Audio(BT_Audio node)
    {
        BT_ExportAudioData data = node.btData;
        if (data.audioType == BT_AudioType.Sfx && AudioClipCache.GetAudioClip(data.filePath, AudioClipCache.Type.Sfx) is { } sound)
            AudioManager.PlaySFX2D(sound, AudioManager.GetChannelIdx(enumSoundChannel.Sfx), 0, 1, false);
        else if (data.audioType == BT_AudioType.BG && AudioClipCache.GetAudioClip(data.filePath, AudioClipCache.Type.Bgm) is { } music)
            AudioManager.PlayBGM(music, true);
    }

    private static void on_BT_Toast(BT_Toast node)
    {
        BT_ExportToastData data = node.btData;
        string text = StringTable.Get(data.msgKey);
        switch (data.toastType)
        {
            case BT_ToastType.TopMessage:
                MainSystem.ShowTopToast(text, false, data.duration, node.EndBTProcess);
                break;
            case BT_ToastType.CenterMessage:
                MainSystem.ShowCenterToast(text, false, data.duration, node.EndBTProcess);
                break;
            case BT_ToastType.CenterTouch when data.on:
                MainSystem.ShowCenterTouchToast(text, false, data.duration, data.touch, node.EndBTProcess);
                break;
            // Reached only when `on` is false, as the case above takes the rest; it closes the
            // message.
            case BT_ToastType.CenterTouch:
                MainSystem.CloseCenterTouchToast(false, node.EndBTProcess);
                break;
            case BT_ToastType.InGameCenterMessage:
                MainSystem.ShowInGameCenterToast(text, false, data.duration, node.EndBTProcess);
                break;
            default:
                Debug.LogErrorFormat("[E] Lesson: node {0} wants an unknown kind of message", node.NodeId);
                // No toast will call back here, so without this call the script would wait
                // forever.
                node.EndBTProcess();
                break;
        }
    }

    private static void on_BT_OnlyInput(BT_OnlyInput node)
    {
        BT_ExportOnlyInputData data = node.btData;
        // Emptied even when the limit is lifted, so a node replaces the former lists and never
        // adds to them.
        TutorialManager.NotifyAbleObjects.Clear();
        TutorialManager.NotifyAbleFunction.Clear();
        InGameCardCancel();
        TutorialManager.SetNotifyAble(data.useOnlyInput);
        if (!data.useOnlyInput)
            return;
        // The other lists may be shorter than nameList; missing entries count as default values.
        // With two names and an includeChildList of one true, the second name allows only the
        // object itself.
        for (int i = 0; i < data.nameList.Count; i++)
        {
            if (
                Names.FindListSlotObject(data.nameList[i], data.slotList.ElementAtOrDefault(i), data.inContainerList.ElementAtOrDefault(i))
                is not { } named
            )
                continue;
            // The name may belong to the holder that on_BT_FindOutGameObject registers, which
            // merely follows a list entry. The entry itself has to be allowed.
            SceneObject part = ListSpot.EntryAt(named);
            AddNotifyAbleObjects(part);
            if (data.includeChildList.ElementAtOrDefault(i))
                foreach (Component below in part.All<Component>())
                    AddNotifyAbleObjects(below.Obj);
        }
        // "Drag" adds the six drag events, and "Click" or "onClick" adds GUIMgr.OnClick_String.
        // Other names, such as "OnPress", are added exactly as written, so their case matters.
        foreach (string name in data.funcList.Where(static name => name != ""))
        {
            if (name.Equals("drag", StringComparison.OrdinalIgnoreCase))
                TutorialManager.NotifyAbleFunction.AddRange(DragEvents);
            else
                TutorialManager.NotifyAbleFunction.Add(name.ToLowerInvariant() is "click" or "onclick" ? GUIMgr.OnClick_String : name);
        }
    }

    private static void AddNotifyAbleObjects(SceneObject part)
    {
        // An object with three components comes up three times in the loop over All, and a child
        // may also be named itself, so repeats are dropped.
        if (!TutorialManager.NotifyAbleObjects.Contains(part))
            TutorialManager.NotifyAbleObjects.Add(part);
    }

    /// <summary>Returns the selected card to the player's hand, and also a card that was dropped and waits for enough mana.</summary>
    private static void InGameCardCancel() => SceneGame.Instance?.bottomCardMgr.OrNone()?.onEvent_AllCardDragUnSelect();
}
