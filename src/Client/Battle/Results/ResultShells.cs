namespace RuneClash.Battle;

/// <summary>The result of a battle about towers. The back key is the battle's own, not the window's.</summary>
public sealed class GUIWindow_InGameEndUI_TowerDestory : GUIWindow
{
    protected override void onCreate()
    {
        m_PrefabPath = "ui/InGameResult";
        base.onCreate();
    }

    public override bool onBack() => true;
}
