/*
 * Checks where the text of a message box is broken into lines.
 */
using Engine;

namespace EngineTests;

public class MessageBoxTests
{
    [Fact]
    public void Long_lines_are_broken_between_words_and_short_ones_stay()
    {
        var path = new string('x', 100);
        Assert.Equal($"It can't start.\n{path}\nis damaged.", MessageBox.Wrap($"It can't start.\n{path} is damaged."));
        // 30 + 1 + 49 = 80 characters still fit on one line.
        Assert.Equal($"{path[..30]} {path[..49]}\n{path[..30]}", MessageBox.Wrap($"{path[..30]} {path[..49]} {path[..30]}"));
    }
}
