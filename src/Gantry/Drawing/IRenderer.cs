namespace Gantry;

/// <summary>Draws one frame: all cameras in order, image effects, then the picture is shown. Headless runs have none.</summary>
public interface IRenderer
{
    void Draw();
}
