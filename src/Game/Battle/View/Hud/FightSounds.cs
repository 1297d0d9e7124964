using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What a fight tells the ear: what a blow has met, what befalls the player's hero, what they can do again, how little time is left.
/// The sounds of the blows themselves are in the units' clips.
/// </summary>
public sealed class FightSounds : Component
{
    private const int Signal = 5;

    /// <summary>Shares of health below which the heart beats, and above which it may do so again.</summary>
    private const float Low = 0.25f, Recovered = 0.5f;

    /// <summary>The last seconds are counted aloud.</summary>
    private const int LastSeconds = 10;

    private const float SameMoment = 0.3f;

    private static readonly Dictionary<SkillBuffType, string> States = new()
    {
        [SkillBuffType.Dizzy] = "held",
        [SkillBuffType.Imprison] = "held",
        [SkillBuffType.Netted] = "held",
        [SkillBuffType.Petrified] = "held",
        [SkillBuffType.Frozen] = "frozen",
        [SkillBuffType.Silence] = "silenced",
        [SkillBuffType.Burning] = "burns",
        [SkillBuffType.Cure] = "healed",
        [SkillBuffType.Restore] = "healed",
    };

    private CharacterState? hero;
    private bool isLow, hasFallen;
    private int left;

    /// <summary>
    /// Each weapon is heard by itself; this is what the player's own has struck. A critical hit is heard as one, what only burns or bleeds isn't.
    /// </summary>
    public static void Strike(CharacterState struck, CharacterState attacker, HUDType kind)
    {
        if (attacker != CharacterManager.playerCS)
            return;
        if (struck.Grade == BlowGrade.Wasted)
            return; // he shrugs it off, and one hears that
        if (struck.Grade == BlowGrade.Great)
            Tell("open-struck", struck);
        else if (kind == HUDType.Crit && struck.OwnHealth == null)
            Tell("critical", struck);
        else if (kind == HUDType.DamagePlayer)
            AudioController.Instance.PlayStruckSound(struck);
    }

    /// <summary>Something that must be heard through every crowd, from where it happens.</summary>
    public static void Tell(string signal, CharacterState? unit) => AudioController.Instance.PlayMusic(0, Signal, signal, unit, true);

    /// <summary>The player's own hero has got into a state.</summary>
    public static void Befall(CharacterState unit, SkillBuff buff)
    {
        if (unit == CharacterManager.playerCS && buff.node is { } row && States.TryGetValue((SkillBuffType)row.type, out var signal))
            Tell(signal, unit);
    }

    /// <summary>The screen says something; it cuts nothing off. Three skills that are ready at once are one sound.</summary>
    public static void Say(string name)
    {
        if (!Sounds.Playing.Any(voice => voice.Age < SameMoment && voice.Clip.Name == name))
            AudioController.Instance.PlayUISound(name, false, false);
    }

    protected override void OnFrame()
    {
        if (SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false } scene)
            return;
        if (scene.SecondsLeft != left && scene.SecondsLeft is > 0 and <= LastSeconds)
            Say("hurry");
        left = scene.SecondsLeft;
        if (CharacterManager.playerCS.Alive() is { } now)
            Watch(now);
    }

    private void Watch(CharacterState now)
    {
        if (now != hero)
            (hero, isLow) = (now, now.hpPercent < Low);
        if (now.isDie != hasFallen)
            Say((hasFallen = now.isDie) ? "hero-falls" : "hero-returns");
        if (now.isDie)
            return;
        if (!isLow && now.hpPercent < Low)
            Say("low-health");
        isLow = now.hpPercent < (isLow ? Recovered : Low);
    }
}

public sealed partial class AudioController
{
    /// <summary>Plays what a unit is made of when the player has struck it: in front, as the player's weapon.</summary>
    public SoundSource? PlayStruckSound(CharacterState struck) =>
        PlayUnit($"{GameLibrary.Resource_Sound}{struck.GetMobaName()}/struck", struck, isSignal: true);

    private static partial Component? Player() => CharacterManager.playerCS;
}
