using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Shows the sprays of players on the floor. Each toy has one, which is replaced when it sprays again.</summary>
public sealed class SprayManager : Component
{
    readonly Dictionary<int, SceneObject> myCharacterSpray = [];

    /// <summary>Must contain a <see cref="SpriteRenderer"/>.</summary>
    public SceneObject myPrefab;

    /// <summary>The offset of the spray from the character's position.</summary>
    public Vector3 myOffset;

    protected override void WhenCreated() => this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnSpray), Spray);

    protected override void WhenDestroyed() => RemoteImageManager.Instance?.ReleaseOtherPlayersSprays();

    /// <summary>Shows a spray. An image made by a player has to be loaded first. Until then, the previous spray stays.</summary>
    void Spray(MyCharacter character, int sprayId, string file)
    {
        if (file == "") return;
        if (RemoteImageManager.IsRemote(file))
            RemoteImageManager.Instance.GetImage(file, ImageType.Spray, 0, 0, image =>
            {
                if (this.IsAlive() && character.IsAlive()) GenerateSpray(character, image);
            });
        else if (ResourceManager.LoadTexture(file) is { } texture) GenerateSpray(character, texture);
    }

    void GenerateSpray(MyCharacter character, Texture texture)
    {
        if (myCharacterSpray.Remove(character.myEntity!.Id, out var old)) old.Destroy();
        var position = character.Obj.Position + myOffset;
        var rotation = Space.Rotation(0, Space.ToEulerAngles(character.Obj.Rotation).Y, 0);
        var spray = myPrefab.Copy(Obj, copy => (copy.Position, copy.Rotation) = (position, rotation));
        LayDown(spray.FindInChildren<SpriteRenderer>()!, texture);
        myCharacterSpray[character.myEntity.Id] = spray;
    }

    /// <summary>
    /// Shows an image that lies on the floor. If it extends over water, that part lies on the water's surface. Parts over a hole are missing.
    /// </summary>
    static void LayDown(SpriteRenderer picture, Texture texture)
    {
        Dictionary<float, Texture> partsByHeight = [];
        for (var y = 0; y < texture.Height; y++)
            for (var x = 0; x < texture.Width; x++)
            {
                var offset = new Vector2((x + 0.5f) / texture.Width - 0.5f, (y + 0.5f) / texture.Height - 0.5f) * picture.DrawnSize;
                if (MapView.GetHeight(Vector3.Transform(new(offset, 0), picture.Obj.Matrix)) is not { } height) continue;
                if (!partsByHeight.TryGetValue(height, out var part))
                    partsByHeight[height] = part = new Texture(texture.Width, texture.Height, texture.Name) { Smooth = false };
                part[x, y] = texture[x, y];
            }
        foreach (var (height, part) in partsByHeight)
        {
            var copy = picture.Obj.Copy<SpriteRenderer>(picture.Obj.Parent);
            copy.Obj.Position += new Vector3(0, height, 0);
            copy.Sprite = new Sprite(part);
        }
        picture.Obj.Destroy();
    }

    public static Texture? GetTexture(int sprayId) => ResourceManager.LoadTexture($"Spray/{sprayId}");
}
