using Engine;

namespace Client;

/// <summary>Fills a list with what the sample player's neighbours say, now shortly, now at length.</summary>
public sealed class SampleTalk : Component
{
    public FreeSizeScrollRect myList;
    public int myCount;

    protected override void WhenStarted()
    {
        var talk = SampleNeighbours.Load().Talk;
        myList.OnFillData = (row, index) =>
        {
            var line = talk[index % talk.Count];
            var sentences = Enumerable.Range(index, 1 + index * 7 % 5).Select(i => talk[i % talk.Count].Content);
            row.Find("Face")!.Get<Image>()!.Sprite = Resources.Find<Sprite>(line.Icon);
            row.Find("Name")!.Get<Text>()!.Content = $"{index + 1}  {line.Name}";
            row.Find("Words")!.Get<Text>()!.Content = string.Join(' ', sentences);
            row.Get<FreeSizeBase>()!.ResizeTree();
        };
        myList.Init(myCount);
    }
}
