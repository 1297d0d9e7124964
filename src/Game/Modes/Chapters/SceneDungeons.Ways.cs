namespace Harbour.Game;

// Between two fights nobody dawdles.
public partial class SceneDungeons
{
    /// <summary>With no foe within so many paces heroes run, so many times as fast as they fight.</summary>
    private const float Clear = 6.5f, Haste = 1.7f, HastySteps = 1.35f;

    private bool isHasty;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (GameLibrary.dungeonId < AfterStory && Steered is { isDie: false } leader)
            Hurry(!isDungeonsEnd && !enemy.Exists(foe => BattleUtil.IsTargeted(leader, foe, Clear)));
    }

    private void Hurry(bool isOn)
    {
        if (isHasty == isOn)
            return;
        isHasty = isOn;
        foreach (var hero in mCurHero)
            (hero.Haste, hero.animSpeed) = isOn ? (Haste, HastySteps) : (1, 1);
    }
}
