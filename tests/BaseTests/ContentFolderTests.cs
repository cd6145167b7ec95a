using Base;

namespace BaseTests;

public class ContentFolderTests
{
    [Fact]
    public void The_content_is_found_from_a_build_folder() =>
        Assert.True(Directory.Exists(Path.Combine(ContentFolder.Path, "Bundles")));
}
