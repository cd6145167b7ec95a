using Engine;

namespace Client;

/// <summary>Base class for displays that show the progress of a cooldown.</summary>
public class CDBarBase : Component
{
    /// <summary>Length of the cooldown, in seconds.</summary>
    public float myCd;

    public void Init(float cd) => myCd = cd;

    /// <param name="fraction">Elapsed part of the cooldown, from 0 to 1.</param>
    public virtual void SetValue(float fraction) { }
}
