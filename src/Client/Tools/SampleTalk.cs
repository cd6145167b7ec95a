/*
 * Fills a scrolling list with myCount rows, repeating the sample messages when there are more rows
 * than messages.
 */
using Engine;

namespace Client;

/// <summary>Fills a list with short and long messages from the sample player's neighbours.</summary>
public sealed class SampleTalk : Component
{
    public FreeSizeScrollRect myList;
    public int myCount;

    protected override void WhenStarted()
    {
        var messages = SampleNeighbours.Load().Talk;
        myList.OnFillData = (row, index) =>
        {
            var message = messages[index % messages.Count];
            // Joins 1 to 5 consecutive messages, so that row heights differ: indexes 0 to 4 get 1,
            // 3, 5, 2 and 4, and then the pattern repeats.
            var sentences = Enumerable.Range(index, 1 + index * 7 % 5).Select(i => messages[i % messages.Count].Content);
            row.Find("Face")!.Get<Image>()!.Sprite = Resources.Find<Sprite>(message.Icon);
            row.Find("Name")!.Get<Text>()!.Content = $"{index + 1}  {message.Name}";
            row.Find("Words")!.Get<Text>()!.Content = string.Join(' ', sentences);
            row.Get<FreeSizeBase>()!.ResizeTree();
        };
        myList.Init(myCount);
    }
}
