/*
 * Adjusts the particles in an object's hierarchy, including inactive ones.
 */
using Engine;

namespace Client;

partial class Utils
{
    /// <summary>Makes particles scale with their parents.</summary>
    public static void ParticleScalePrepare(SceneObject go)
    {
        foreach (var particles in go.FindAllInChildren<Particles>(includeInactive: true)) particles.ScaledByParents = true;
    }

    public static void ScaleParticleDistance(SceneObject go, float scale)
    {
        // Multiplies the current factor, so repeated calls accumulate: 2 and then 3 give 6.
        foreach (var particles in go.FindAllInChildren<Particles>(includeInactive: true)) particles.LifeFactor *= scale;
    }
}
