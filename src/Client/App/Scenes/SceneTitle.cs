using System.Collections;
using Gantry;

namespace RuneClash.App;

/// <summary>Reads the tables of the battle, then lets the player in.</summary>
public sealed class SceneTitle : SceneBase
{
    public SceneObject? loading, start;

    [TrellisEventHandler]
    public void Play() => AiBattle.Start();

    protected override IEnumerator HookFirstRun()
    {
        yield return base.HookFirstRun();
        yield return MainSystem.Load_LogicMainAsync();
        AudioManager.Initialize();
        loading?.SetActive(false);
        start?.SetActive(true);
        if (!DataFolder.IsKept)
            MainSystem.ShowPopupOk(StringTable.Get("SETTINGS_NOT_KEPT"), title: StringTable.Get("TXT_NOTICE"));
    }
}
