using Engine;

namespace Client;

/// <summary>Shows one of several objects for a number: the last one for all greater numbers, and none for 0.</summary>
public sealed class ParticleNumberSetter : Component
{
    int myNum;

    /// <summary>Indexed by the number; the first one is never shown.</summary>
    public SceneObject[] myNumParticles = [];

    public void Set(int number)
    {
        if (myNum > 0) myNumParticles[myNum].Active = false;
        myNum = Math.Min(number, myNumParticles.Length - 1);
        if (myNum > 0) myNumParticles[myNum].Active = true;
    }
}
