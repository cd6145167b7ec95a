using Common;
using Engine;

namespace Client;

/// <summary>
/// Changes how one renderer looks, for a while. Several may lie on it: the newest shows, and after the last one the renderer has its own
/// materials back.
/// </summary>
/// <remarks>
/// A kind says in <see cref="Apply"/> what it does to one of the renderer's materials, and has a static Create that shows it at once.
/// Whoever creates an effect keeps it and ends it with <see cref="Destroy"/>; that is harmless also when the renderer has gone.
/// </remarks>
public class ShaderEffect(Renderer rnd)
{
    public readonly Renderer myRender = rnd;

    /// <summary>A new effect ends older ones of its kind and group; -1 for none.</summary>
    public int myGroupID = -1;

    /// <summary>Whether it no longer lies on its renderer.</summary>
    public bool myDestroyed { get; internal set; }

    /// <param name="retMats">The materials that the renderer shows.</param>
    /// <param name="matID">Which of them is meant.</param>
    /// <param name="srcMat">What the renderer has in its place by itself.</param>
    /// <param name="switchShader">
    /// Whether to put a material of the effect there. Else one of the same kind is there and only takes new values.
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

    /// <summary>Puts an effect that has ended back on its renderer, above all others.</summary>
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
