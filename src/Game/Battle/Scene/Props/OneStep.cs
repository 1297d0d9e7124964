using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A foe has gone for the player's hero, who was a step aside by then, and has run into its own. That is the finest thing one can do in a fight, so it is an event: the world holds its breath at the third who falls,
/// one reads how many they were, friends cheer, and those who lie there lie open. Of a single step aside one only reads "Dodged!".
/// </summary>
internal sealed class OneStep : Component
{
    /// <summary>Nobody else has fallen for so long: now they can be counted. Whoever stands on red ground then, or was hit, hears nothing of it.</summary>
    private const float Counts = 0.3f, Forgets = 0.8f;

    /// <summary>From so many on, whoever ran into them included, it is a feat.</summary>
    private const int Feat = 3, Most = 6;

    private const float WordsSeconds = 1.7f;

    private readonly HashSet<CharacterState> fallen = [];
    private float fellAt;

    /// <summary>When the player has last read how many they were.</summary>
    internal static float ToldAt => SceneBaseManager.instance.Alive()?.GetComponent<OneStep>().Alive()?.toldAt ?? float.MinValue;
    private float toldAt = float.MinValue;

    /// <summary>Somebody has just run into their own: one is about to read how many have fallen.</summary>
    internal static bool IsCounting => SceneBaseManager.instance.Alive()?.GetComponent<OneStep>().Alive() is { fallen.Count: > 0 };

    /// <summary>From two on.</summary>
    private string Words => TI18N.GetLang("OneStep").Split('|')[Math.Min(fallen.Count, Most) - 2];

    /// <param name="by">Who has run into them.</param>
    public static void Note(CharacterState foe, CharacterState by)
    {
        if (foe == by)
            return;
        var made = SceneBaseManager.instance!.Object.GetOrAddComponent<OneStep>();
        var before = made.fallen.Count;
        made.fallen.Add(by);
        made.fallen.Add(foe);
        (made.fellAt, made.Enabled) = (Time.Seconds, true);
        if (before < Feat && made.fallen.Count >= Feat)
            Bang.At(foe.Object.Position, 2);
    }

    protected override void OnFrame()
    {
        if (fallen.Count == 0 || Time.Seconds < fellAt + Counts)
            return;
        if (CharacterManager.Steered is { } hero && HUDAndHPBarManager.PraiseStep(hero, Words))
        {
            toldAt = Time.Seconds;
            if (fallen.Count >= Feat && FirstTimes.IsNew($"{nameof(OneStep)} {GameLibrary.dungeonId}")
                && SceneBaseManager.instance!.players.Where(friend => friend != hero && friend.IsStanding() && BattleUtil.IsInView(friend.Object.Position)).MinBy(friend => BattleUtil.V3ToV2Dis(friend.Object.Position, hero.Object.Position)) is { } friend)
                FightWords.Say(friend.Object, FirstTimes.Another("SawOneStep"), WordsSeconds);
        }
        else if (Time.Seconds < fellAt + Forgets)
        {
            return;
        }

        fallen.Clear();
    }
}
