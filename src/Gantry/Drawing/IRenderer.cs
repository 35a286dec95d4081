namespace Gantry;

/// <summary>Draws one frame: all cameras in order, image effects, then the picture is shown. Headless runs have none.</summary>
public interface IRenderer
{
    void Draw();

    /// <summary>Brings the last picture to the screen, unless it is there. In a live game this is left to whoever steps the frames.</summary>
    void Show();
}
