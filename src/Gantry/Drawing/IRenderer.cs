namespace Gantry;

/// <summary>Draws each frame: all cameras in their order, with their image effects.</summary>
public interface IRenderer
{
    void Draw();
}
