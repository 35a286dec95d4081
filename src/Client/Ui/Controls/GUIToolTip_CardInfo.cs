namespace RuneClash.Ui;

/// <summary>Marks the layouts of tooltips that explain a card. No layout uses it now.</summary>
public class GUIToolTip_CardInfo : Component;
