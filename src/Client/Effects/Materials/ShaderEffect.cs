using Common;
using Engine;

namespace Client;

/// <summary>
/// Temporarily changes how one renderer looks. If it has several effects, only the newest one shows; after the last one, its own materials
/// are restored.
/// </summary>
/// <remarks>
/// Subclasses override <see cref="Apply"/>, which changes one of the renderer's materials, and have a static Create method that shows the
/// effect immediately. The caller keeps the effect and ends it with <see cref="Destroy"/>, which is safe even if the renderer is gone.
/// </remarks>
public class ShaderEffect(Renderer rnd)
{
    public readonly Renderer myRender = rnd;

    /// <summary>A new effect ends older ones of its class and group; -1 for no group.</summary>
    public int myGroupID = -1;

    /// <summary>Whether the effect has been removed from its renderer.</summary>
    public bool myDestroyed { get; internal set; }

    /// <param name="retMats">The materials that the renderer currently uses.</param>
    /// <param name="matID">Index of the material to change.</param>
    /// <param name="srcMat">The renderer's original material at this index.</param>
    /// <param name="switchShader">
    /// Whether to insert a new material. If false, one of the same effect class is already there and only needs its values updated.
    /// </param>
    public virtual void Apply(Material[] retMats, int matID, Material srcMat, bool switchShader) =>
        LogUtils.Error("U cannot Process this!!!!" + GetType().Name);

    public static void NotifyCreated(ShaderEffect se)
    {
        if (ShaderEffectHelper.Instance is { } helper) helper.NotifyCreated(se);
        else LogUtils.Error("ShaderEffectHelper no Created!!!!" + se.GetType().Name);
    }

    protected static T Register<T>(T effect) where T : ShaderEffect
    {
        NotifyCreated(effect);
        return effect;
    }

    public static void Destroy(ShaderEffect? se)
    {
        if (se?.IsValid() == true) ShaderEffectHelper.Instance!.NotifyDestroy(se);
    }

    public bool IsValid() => !myDestroyed && myRender.IsAlive() && ShaderEffectHelper.Instance != null;

    protected void NotifyParamsChanged()
    {
        if (IsValid()) ShaderEffectHelper.Instance!.NotifyParamsChanged(this);
    }

    /// <summary>Puts an ended effect back on its renderer, on top of all others.</summary>
    public void Recreate()
    {
        if (!myDestroyed)
        {
            LogUtils.Error("已经起效, 不许重建效果");
            return;
        }
        if (!myRender.IsAlive())
        {
            LogUtils.Error("render is null, 不能重建效果");
            return;
        }
        myDestroyed = false;
        NotifyCreated(this);
    }

    protected static Material GetMaterial(int idx) => ShaderEffectHelper.Instance!.Materials[idx];
    protected static Shader GetShader(int idx) => ShaderEffectHelper.Instance!.Shaders[idx];
    protected static Texture GetTexture(int idx) => ShaderEffectHelper.Instance!.Textures[idx];
}
