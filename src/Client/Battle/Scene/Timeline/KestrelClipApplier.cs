using System;
using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Makes the events of a map's opening happen.</summary>
internal static class KestrelClipApplier
{
    private const float Fade = 0.3f;

    /// <returns>How many objects or units it concerned.</returns>
    public static int Apply(KestrelClipData data, KestrelTargets targets) => data.type switch
    {
        KestrelClipData.enumClipType.ActiveUnit => ForUnits(data, targets, unit => ShowUnit(unit, KestrelClipData.IsTrue(data.param2))),
        KestrelClipData.enumClipType.UnitAnimationPlay => ForUnits(data, targets, unit =>
        {
            unit.ShowActor(true);
            unit.ForceAnimation(data.param2);
        }),
        KestrelClipData.enumClipType.UnitShaderChange when Shader.Find(data.param2) is { } shader => ForUnits(data, targets, unit => unit.GetActor()?.MaterialCtrl.SetShader(shader)),
        KestrelClipData.enumClipType.UnitAudioSourcePlay => ForUnits(data, targets, unit => PlaySound(unit.GetActor()?.SoundCtrl, KestrelClipData.IsTrue(data.param2))),
        KestrelClipData.enumClipType.ActiveObj => ForObject(data.param1, targets, obj => obj.SetActive(KestrelClipData.IsTrue(data.param2))),
        KestrelClipData.enumClipType.ActiveObjs when targets.Find(data.param2) is { } shown => ForObject(data.param1, targets, obj =>
        {
            obj.SetActive(false);
            shown.Obj.SetActive(true);
        }),
        KestrelClipData.enumClipType.ObjAnimationPlay => ForObject(data.param1, targets, obj => PlayClip(obj, data)),
        KestrelClipData.enumClipType.ObjShaderChange when Shader.Find(data.param2) is { } shader => ForObject(data.param1, targets, obj => Repaint(obj, material => material.Shader = shader)),
        KestrelClipData.enumClipType.ObjMaterialChange when K.ResourceManager.Load<Material>(data.param2) is { } look => ForObject(data.param1, targets, obj =>
        {
            foreach (MeshView view in obj.All<MeshView>())
                view.Materials = [look];
        }),
        KestrelClipData.enumClipType.ObjAudioSourcePlay => ForObject(data.param1, targets, obj => PlaySource(obj.Get<SoundSource>(), KestrelClipData.IsTrue(data.param2))),
        _ => 0,
    };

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

    private static void PlayClip(SceneObject obj, KestrelClipData data)
    {
        if (obj.Get<ClipPlayer>() is not { } player || player[data.param2] == null)
        {
            Debug.LogErrorFormat("[E] Try AnimationPlay. But Object({0})({1}) is not exist clip({2})", data.param1, obj.Name, data.param2);
            return;
        }
        obj.SetActive(true);
        player.CrossFade(data.param2, Fade);
    }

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

    private static void PlaySource(SoundSource? source, bool on)
    {
        if (!on)
            source?.Stop();
        else if (AudioManager.SfxVolume > 0)
            source?.Play();
    }
}
