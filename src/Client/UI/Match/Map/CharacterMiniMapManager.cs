/*
 * Gives toys their mini map points: Init subscribes to the game's appear and disappear events,
 * then adds the characters already listed, and MiniMapUI holds the points from then on.
 */
using Common;
using Engine;

namespace Client;

/// <summary>Shows the toys of all players.</summary>
public sealed class CharacterMiniMapManager : GameUIBase
{
    /// <summary>A template with a <see cref="MiniMapNormalPoint"/>.</summary>
    public SceneObject myPointPrefab;

    public static CharacterMiniMapManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public override void Init()
    {
        base.Init();
        var game = MyGame.Instance!;
        this.Listen(game, nameof(game.OnCharacterAppear), AddCharacter);
        this.Listen(game, nameof(game.OnCharacterDisappear), RemoveCharacter);
        foreach (var character in game.myCharacters) AddCharacter(character);
    }

    void AddCharacter(CharacterEntity character)
    {
        var point = myPointPrefab.Copy<MiniMapNormalPoint>();
        point.Init(character);
        MiniMapUI.Instance!.AddPoint(point);
    }

    /// <summary>
    /// No reference to the point is kept here, so it is searched by its character. Only the first
    /// match is removed, and a character without a point is ignored.
    /// </summary>
    void RemoveCharacter(CharacterEntity character) =>
        MiniMapUI.Instance!.RemovePoint<MiniMapNormalPoint>(point => point.Entity == character);
}
