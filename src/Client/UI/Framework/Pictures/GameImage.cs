using Common;
using Engine;

namespace Client;

/// <summary>The picture and the name of a mode; of one that isn't open to the player yet, also the level that opens it.</summary>
public sealed class GameImage : Component
{
    public List<RawImage> myImages = [];
    public Text? myNameText;

    /// <summary>Lies over the picture of a mode that isn't open yet.</summary>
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

    internal static void Show(GameInfo game, string picture, List<RawImage> images, Text? name)
    {
        var texture = ResourceManager.LoadTexture(picture);
        foreach (var image in images) image.Texture = texture;
        name?.Content = LanguageManager.Instance.GetText(game.Name);
    }
}

/// <summary>A mode that a new level has opened.</summary>
public sealed class LevelUpGameImage : Component
{
    public List<RawImage> myImages = [];
    public Text? myNameText;

    public void Init(GameInfo game) => GameImage.Show(game, game.GameLvUpImage, myImages, myNameText);
}
