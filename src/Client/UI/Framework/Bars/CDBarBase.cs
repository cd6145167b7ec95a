using Engine;

namespace Client;

/// <summary>Shows how much of a cool-down has passed.</summary>
public class CDBarBase : Component
{
    /// <summary>Seconds that it takes.</summary>
    public float myCd;

    public void Init(float cd) => myCd = cd;

    /// <param name="fraction">0 at its start, 1 at its end.</param>
    public virtual void SetValue(float fraction) { }
}
