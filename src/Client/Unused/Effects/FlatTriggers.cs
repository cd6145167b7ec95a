using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Flattens a character and its weapon onto the floor, away from the attacker.</summary>
public sealed class FlatTrigger : MaterialTrigger
{
    protected override void WhenStarted()
    {
        if (!EnsureSource(endWithSource: false) || mySourceCharacter is not { } character) return;
        var away = myTarget.IsAlive() ? Space.NormalizeOrZero(mySource.Position - myTarget.Position) : Vector3.Zero;
        ApplyEffect(BodyRenderers!.Concat(character.myEquipAgent.myWeapon?.myRenderers ?? []), renderer =>
        {
            var flat = FlatObject.Create(renderer);
            flat.SetDir(away - Vector3.UnitY);
            LogUtils.Info($"hitdir:{away - Vector3.UnitY}");
            return flat;
        });
    }
}

/// <summary>
/// Replaces materials of a single renderer: the first one of a character or weapon, or else the first one found on the object or its
/// parents.
/// </summary>
public sealed class ReplaceMaterialTrigger : MaterialTrigger
{
    public Material[] myMaterial = [];

    /// <summary>The indices of the materials to replace, in the order of <see cref="myMaterial"/>.</summary>
    public int[] myMatId = [];

    protected override void WhenStarted()
    {
        if (!EnsureSource(endWithSource: false)) return;
        var renderer = BodyRenderers?.FirstOrDefault() ?? mySource.FindInParents<Renderer>();
        if (renderer != null) ApplyEffect([renderer], one => ReplaceMatObject.Create(one, myMatId, myMaterial));
    }
}

/// <summary>Shows a renderer as if it were pressed onto the floor from a direction.</summary>
public sealed class FlatObject(Renderer rnd) : CoverEffect(rnd, EffectMaterials.Flat)
{
    Vector3 myDir;

    public static FlatObject Create(Renderer rnd) => Register(new FlatObject(rnd));

    public void SetDir(Vector3 dir)
    {
        myDir = dir;
        NotifyParamsChanged();
    }

    protected override void CopyFrom(Material original, Material cover)
    {
        if (original.Has("_AlbedoMap")) cover.SetTexture("_AlbedoMap", original.GetTexture("_AlbedoMap"));
    }

    protected override void Write(Material cover)
    {
        cover.SetFloat("_PlaneY", GlobalShaderSetting.Instance?.ShadowPlaneY ?? 0);
        // A horizontal direction never reaches the floor, so it is replaced by straight down.
        cover.SetVector("_LightFactor", MathF.Abs(myDir.Y) < 0.01f ? Vector4.Zero : new(myDir.X / myDir.Y, 0, myDir.Z / myDir.Y, 0));
    }
}
