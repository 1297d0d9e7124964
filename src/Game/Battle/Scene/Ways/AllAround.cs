namespace Harbour.Game;

/// <summary>Rowan belongs in their midst: his last blow makes the ground jump under all who stand around him.</summary>
internal sealed class AllAround(CharacterState hero) : HeroWay(hero)
{
    private const float Reach = 1.5f, Share = 0.8f, Seconds = 1;

    public override void OnLastStroke(SkillNode blow)
    {
        var others = Plaything.Foes(Here, Reach).Where(foe => foe != Hero.attackTarget).ToArray();
        if (others.Length == 0)
            return;
        Show("quake", Here, Seconds);
        FightSounds.Tell("quake", Hero);
        Spread(blow, others, Share);
    }
}
