namespace Harbour.Game;

/// <summary>Her test: away from her, and then right beside her. Nobody has to wait for their mark: what is red comes down as soon as whoever steers stands where they were told to.</summary>
internal sealed class TestsOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    protected override string Order => "TurnStandThere";

    protected override void Threaten(CharacterState hero) => LandOnceLeft(hero);
}
