namespace RuneClash.Lobby;

public sealed class GUIWindow_HrEditor : GUIWindow
{
    public GUIWindow_HrEditor()
    {
        m_PrefabPath = "ui/lobby/hrEditUI2";
        m_IsAutoBoxCollider = false;
    }
}
