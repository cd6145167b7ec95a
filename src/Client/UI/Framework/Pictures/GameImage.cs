using Common;
using Engine;

namespace Client;

/// <summary>Image and name of a game mode. A locked mode also shows the level that unlocks it.</summary>
public sealed class GameImage : Component
{
    public List<RawImage> myImages = [];
    public Text? myNameText;

    /// <summary>Overlay for a locked mode.</summary>
    public SceneObject myLockObj;
    public Text myLockText;
    public Group myCanvasGroup;

    public float Alpha { get => myCanvasGroup.Opacity; set => myCanvasGroup.Opacity = value; }

    public void Init(GameInfo game)
    {
        Show(game, game.GameImage, myImages, myNameText);
        var limits = FunctionLimitManager.Instance;
        myLockObj.Active = limits.IsGameLimit(MeManager.MainPlayer!, game.ClassId);
        if (myLockObj.Active) myLockText.Content = LanguageManager.Instance.FormatText("game_lock", limits.GetGameLimit(game.ClassId));
    }

    internal static void Show(GameInfo game, string texturePath, List<RawImage> images, Text? nameText)
    {
        var texture = ResourceManager.LoadTexture(texturePath);
        foreach (var image in images) image.Texture = texture;
        nameText?.Content = LanguageManager.Instance.GetText(game.Name);
    }
}

/// <summary>Image and name of a game mode that a new level has unlocked.</summary>
public sealed class LevelUpGameImage : Component
{
    public List<RawImage> myImages = [];
    public Text? myNameText;

    public void Init(GameInfo game) => GameImage.Show(game, game.GameLvUpImage, myImages, myNameText);
}
