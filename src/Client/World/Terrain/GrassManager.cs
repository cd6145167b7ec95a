using Common;
using Engine;

namespace Client;

/// <summary>
/// Decides how characters in patches of grass are drawn. Members of the player's side, and enemies who share a patch with one of them,
/// appear as ghosts in the colours of their sides. All others are invisible. Spectators see everybody.
/// </summary>
public sealed class GrassManager : Component
{
    /// <summary>The effects that turn a character into a ghost.</summary>
    public SceneObject? myFriendEffect, myEnermyEffect;

    public static GrassManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void Enter(CharacterEntity entity, Grass grass) => UpdateVisibility(grass);

    /// <summary>Does nothing after the match, so that the characters stay as they were last seen.</summary>
    public void Leave(CharacterEntity entity, Grass grass)
    {
        if (MeManager.MainGame is not { End: false }) return;
        UpdateVisibility(entity);
        UpdateVisibility(grass);
    }

    public GrassState GetState(CharacterEntity character)
    {
        if (character.GrassPatches.Count == 0) return GrassState.Show;
        var isSeen = MeManager.MainObserveCharacterId >= 0 || character.IsSeenInPatches(MeManager.Faction);
        return isSeen ? GrassState.Fade : GrassState.Hide;
    }

    /// <summary>Updates all characters in a patch, because one that enters or leaves can change the visibility of the others.</summary>
    void UpdateVisibility(Grass grass)
    {
        foreach (var hidden in ((GrassEntity)grass.myEntity!).HiddenCharacters) UpdateVisibility(hidden);
    }

    void UpdateVisibility(CharacterEntity entity)
    {
        if (entity.MyCharacter is { } character)
            character.myGrassVisibility.Set(GetState(entity), entity.Faction == MeManager.Faction ? myFriendEffect : myEnermyEffect);
        else LogUtils.Error("GrassManager, setState, character = null");
    }
}
