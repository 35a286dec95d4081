/*
 * Turns one `KestrelClipData` into calls on towers or scene objects. `KestrelTrack` collects the
 * possible targets and calls `Apply`, which chooses a branch by type: events for units go through
 * `ForUnits`, which finds towers by card id, the others through `ForObject` or `PlayClip`, which
 * find an object by path. The count comes back to the track, which logs an error when it is 0. The
 * track marks an event as done before it calls, so a failed event isn't tried again until the
 * track begins anew.
 */
namespace RuneClash.Battle;

/// <summary>Executes the events of a map's opening animation. <see cref="KestrelClipData"/> explains their parameters.</summary>
internal static class KestrelClipApplier
{
    private const float Fade = 0.3f;

    /// <returns>The number of objects or towers to which the event was applied. 0 = something that it names was not found.</returns>
    public static int Apply(KestrelClipData data, KestrelTargets targets) =>
        data.type switch
        {
            KestrelClipData.enumClipType.ActiveUnit => ForUnits(data, targets, unit => ShowUnit(unit, KestrelClipData.IsTrue(data.param2))),
            KestrelClipData.enumClipType.UnitAnimationPlay => ForUnits(
                data,
                targets,
                unit =>
                {
                    // An actor hidden by an earlier `ActiveUnit` event would otherwise play its
                    // clip unseen. The health bar stays as it is, unlike in `ShowUnit`.
                    unit.ShowActor(true);
                    unit.ForceAnimation(data.param2);
                }
            ),
            KestrelClipData.enumClipType.UnitShaderChange => ChangeShader(data, targets),
            KestrelClipData.enumClipType.UnitAudioSourcePlay => ForUnits(
                data,
                targets,
                unit => PlaySound(unit.GetActor()?.SoundCtrl, KestrelClipData.IsTrue(data.param2))
            ),
            KestrelClipData.enumClipType.ActiveObj => ForObject(
                data.param1,
                targets,
                obj => obj.SetActive(KestrelClipData.IsTrue(data.param2))
            ),
            KestrelClipData.enumClipType.ActiveObjs when targets.Find(data.param2) is { } shown => ForObject(
                data.param1,
                targets,
                obj =>
                {
                    // The replacement was found before this runs. If `param2` names nothing, the
                    // event falls through to 0 and the first object stays visible. Hiding comes
                    // first, so an object named by both parameters ends up shown.
                    obj.SetActive(false);
                    shown.Obj.SetActive(true);
                }
            ),
            KestrelClipData.enumClipType.ObjAnimationPlay => PlayClip(data, targets),
            KestrelClipData.enumClipType.ObjShaderChange when Shader.Find(data.param2) is { } shader => ForObject(
                data.param1,
                targets,
                obj => Repaint(obj, material => material.Shader = shader)
            ),
            KestrelClipData.enumClipType.ObjMaterialChange when K.ResourceManager.Load<Material>(data.param2) is { } look => ForObject(
                data.param1,
                targets,
                obj =>
                {
                    // Replaces the whole list: a view with three materials has one afterwards.
                    // `Repaint` keeps the list and changes its entries.
                    foreach (MeshView view in obj.All<MeshView>())
                        view.Materials = [look];
                }
            ),
            KestrelClipData.enumClipType.ObjAudioSourcePlay => ForObject(
                data.param1,
                targets,
                obj => PlaySource(obj.Get<SoundSource>(), KestrelClipData.IsTrue(data.param2))
            ),
            _ => 0,
        };

    /// <summary>
    /// Counts the towers found, not the effects: one without an actor still counts. The id "abc"
    /// finds none and gives 0. `act` runs while the unit list is being enumerated, so it must not
    /// add or remove units.
    /// </summary>
    private static int ForUnits(KestrelClipData data, KestrelTargets targets, Action<Unit> act)
    {
        int count = 0;
        foreach (Unit unit in targets.Guardians(data.param1))
        {
            act(unit);
            count++;
        }
        return count;
    }

    /// <summary>
    /// Gives 1 once the path is found, even if `act` has nothing to change, for example when the
    /// object has no `SoundSource`.
    /// </summary>
    private static int ForObject(string path, KestrelTargets targets, Action<SceneObject> act)
    {
        if (targets.Find(path) is not { } found)
            return 0;
        act(found.Obj);
        return 1;
    }

    private static void ShowUnit(Unit unit, bool isVisible)
    {
        unit.ShowActor(isVisible);
        unit.Actor?.Hud_ShowHpBar(isVisible);
    }

    private static int ChangeShader(KestrelClipData data, KestrelTargets targets)
    {
        // `Guardians` would find nothing for such an id anyway. The check adds a message that
        // names the cause, before the track logs its general one.
        if (!int.TryParse(data.param1, out _))
        {
            Debug.LogError($"[E] KestrelClipApplyData_UnitShaderChange. Try param1({data.param1}) is not int");
            return 0;
        }
        return Shader.Find(data.param2) is { } shader
            ? ForUnits(data, targets, unit => unit.GetActor()?.MaterialCtrl.SetShader(shader))
            : 0;
    }

    /// <summary>
    /// Checks the object, its player and the clip in this order, since each step needs the one
    /// before. The first that is missing sets `fault` and leads to 0.
    /// </summary>
    private static int PlayClip(KestrelClipData data, KestrelTargets targets)
    {
        string fault;
        if (targets.Find(data.param1)?.Obj is not { } obj)
            fault = $"Object({data.param1}) is InActive. please Active this Object";
        else if (obj.Get<ClipPlayer>() is not { } player)
            fault = $"Object({data.param1})({obj.Name}) is not Exist Animation or Animator";
        else if (player[data.param2] == null)
            fault = $"Object({data.param1})({obj.Name}) is not exist clip({data.param2})";
        else
        {
            // The object must be active before the clip starts. `Active` can still be false after
            // this call. Then the clip isn't played, but the result is 1, so the track adds no
            // second message.
            obj.SetActive(true);
            if (obj.Active)
                player.CrossFade(data.param2, Fade);
            else
                Debug.LogError($"[E] Try AnimationPlay. But Object({data.param1})({obj.Name}) is InActive. please Active this Object");
            return 1;
        }
        Debug.LogError("[E] Try AnimationPlay. But " + fault);
        return 0;
    }

    /// <summary>
    /// Calls `act` for each material of each view: two views with 1 and 3 materials give 4 calls.
    /// </summary>
    private static void Repaint(SceneObject obj, Action<Material> act)
    {
        foreach (MeshView view in obj.All<MeshView>())
            view.Materials.ForEach(act);
    }

    private static void PlaySound(SoundController? sounds, bool on)
    {
        if (on)
            sounds?.Play();
        else
            sounds?.Stop();
    }

    /// <summary>
    /// Stopping doesn't depend on the volume, so a running sound can be ended at volume 0. A start
    /// at volume 0 is dropped, and raising the volume later doesn't bring the sound back.
    /// </summary>
    private static void PlaySource(SoundSource? source, bool on)
    {
        if (!on)
            source?.Stop();
        else if (AudioManager.SfxVolume > 0)
            source?.Play();
    }
}
