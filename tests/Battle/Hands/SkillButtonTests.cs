/*
 * Tests one skill button, copied from its prefab onto a bare page, without a fight. Time passes
 * only through the host, and the label, mask and recharge are read back after it.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What a skill's button says about its wait.</summary>
public sealed class SkillButtonTests : IDisposable
{
    private readonly Host host = TestGame.Start();
    private readonly SkillBtnCD button;

    public SkillButtonTests()
    {
        var page = new SceneObject("Page", UiRoot.Make().Object);
        page.AddComponent<Panel>();
        button = Resources.Load<SceneObject>("Prefab/Battle/SkillButton")!.Copy(page).GetComponent<SkillBtnCD>()!;
        host.Frame();
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The text is null while the label is hidden, so an old number in it can't pass for a running
    /// wait.
    /// </summary>
    private (string? Seconds, float Mask) Shown =>
        (button.cdLabel!.Object.Active ? button.cdLabel.Text : null, button.Object.Find("CD")!.GetComponent<Sprite>()!.Fill);

    [Fact]
    public void It_counts_down_whole_seconds_and_sparks_when_it_is_ready()
    {
        button.SetCd(4);
        button.StartCd();
        Assert.Equal(("4", 1), Shown);
        host.Run(1.5f);
        // A second start during the wait must not begin it anew: 2.5 of 4 seconds are left, shown
        // as 3, with the mask at 0.625.
        button.StartCd();
        Assert.Equal("3", Shown.Seconds);
        Assert.Equal(2.5f / 4, Shown.Mask, 0.01f);
        host.Run(2.4f);
        Assert.Equal("1", Shown.Seconds);
        host.Run(0.2f);
        Assert.Equal((null, 0), Shown);
        Assert.True(!button.isCD && button.canUseEffect!.Active && button.cdOverEffect!.Active);
        host.Run(1.6f);
        Assert.False(button.cdOverEffect.Active);
    }

    /// <summary>
    /// Of 5 seconds left, 3 given back leave 2. Giving back 0 ends the whole wait, as does more
    /// than is left.
    /// </summary>
    [Theory]
    [InlineData(10, 5, 0, null)]
    [InlineData(10, 5, 3, 2f)]
    [InlineData(10, 2, 3, null)]
    public void Seconds_can_be_given_back(float total, float left, float given, float? rest)
    {
        button.SetCd(total);
        button.ChangeSkillSetCd(left);
        button.ResetCD(given);
        host.Frame();
        Assert.Equal(rest ?? 0, button.CD, 0.05f);
        Assert.Equal(rest is not null, button.isCD);
    }

    [Fact]
    public void A_wait_goes_with_the_hero_who_leaves()
    {
        button.SetCd(8);
        button.StartCd();
        host.Run(1.5f);
        Assert.Equal(6.5f, button.GetCurSkillCD(), 0.05f);
        // Asking for the rest has also cleared the button for the next hero.
        Assert.Equal((null, 0), Shown);
        button.ChangeSkillSetCd(20);
        // A rest longer than the whole wait is cut to it.
        Assert.Equal(8, button.CD);
    }

    [Fact]
    public void The_wait_begins_once_nothing_can_follow_any_more()
    {
        button.SetCd(5);
        button.StartMultiSegmentSkillCd(1, 2);
        host.Run(1.9f);
        Assert.True(!button.isCD && button.skillCDSprite!.Object.Active);
        host.Run(0.2f);
        Assert.True(button.isCD && !button.skillCDSprite.Object.Active);
    }
}
