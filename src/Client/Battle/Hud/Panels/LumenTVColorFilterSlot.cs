namespace RuneClash.Battle;

/// <summary>
/// A button of the colour filter for Lumen TV, the channel with live battles. It stands for one colour of Heralds, or for all.
/// </summary>
public class LumenTVColorFilterSlot : Component
{
    public SceneObject? Obj_Active;
    public SceneObject? Obj_Disactive;

    private Action<enumCardColor>? choose;
    private enumCardColor color;

    public void SetInfo(enumCardColor color, Action<enumCardColor> choose)
    {
        this.color = color;
        this.choose = choose;
        bool isChosen = MainSystem.userData.GetLumenTV_Heralds() == color;
        Obj_Active.Show(isChosen);
        Obj_Disactive.Show(!isChosen);
    }

    [TrellisEventHandler]
    public void OnClick() => choose?.Invoke(color);
}
