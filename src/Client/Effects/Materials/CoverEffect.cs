using Engine;

namespace Client;

/// <summary>Replaces all materials of a renderer with copies of a single material.</summary>
public abstract class CoverEffect(Renderer rnd, int material) : ShaderEffect(rnd)
{
    public sealed override void Apply(Material[] retMats, int matID, Material srcMat, bool switchShader)
    {
        if (switchShader)
        {
            retMats[matID] = new(GetMaterial(material));
            CopyFrom(srcMat, retMats[matID]);
        }
        Write(retMats[matID]);
    }

    /// <summary>Copies values from the renderer's own material, such as its texture.</summary>
    protected virtual void CopyFrom(Material original, Material cover) { }

    /// <summary>Writes the effect's values to the new material.</summary>
    protected virtual void Write(Material cover) { }
}
