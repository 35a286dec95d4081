namespace Gantry;

/// <summary>Draws each frame: all cameras in their order, with their image effects. Programs without a window have no renderer.</summary>
public interface IRenderer
{
    void Draw();
}
