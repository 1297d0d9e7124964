using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Somebody who speaks in a dialogue: their name, the path of the unit that shows them, and what they are to the town.</summary>
internal readonly record struct Speaker(string Name, string Model, string Role = "")
{
    public const int Person = 1, Player = 4;

    /// <summary>The player's own hero, who is seen with what they wear.</summary>
    public HeroData? Own { get; init; }
    private const int Hero = 2, Monster = 3;
    private const string SelfName = "<selfname>";

    /// <summary>The colours that texts name in short.</summary>
    private static readonly (string Short, string Colour)[] Colours =
        [("[c1]", "[009944]"), ("[c2]", "[e4007f]"), ("[c3]", "[7d0022]"), ("[c4]", "[eb6100]"), ("[c5]", "[ff0000]"), ("[c6]", "[00a0e9]")];

    /// <summary>As whom the player speaks: whoever they steer. In town that may be somebody else than in their fights.</summary>
    private static long Self => (CharacterManager.playerCS.Alive()?.CharData as HeroData)?.id ?? GameLibrary.mainPlayer;

    /// <summary>Whoever a line names by kind and number; null when nobody has them.</summary>
    public static Speaker? Of(int kind, long id)
    {
        switch (kind)
        {
            case Person when DatasManager.Instance.GetData<NpcData>(id) is { } person:
                return new(FerrowUtil.GetLanguageConfigValue(person.name), UnitOf(person.modelid), TI18N.GetLang($"Role{id}"));
            case Hero when id == Self: // by the name that the player has given them
                return Of(Player, id);
            case Hero when DatasManager.Instance.GetData<HeroPbData>(id) is { } hero:
                return new(FerrowUtil.GetLanguageConfigValue(hero.name), UnitOf(GameLibrary.GetDefaultHeroSkin(hero)?.model ?? 0),
                    FerrowUtil.GetLanguageConfigValue(GameLibrary.GetDefaultHeroSkin(hero)?.name)) { Own = playerData.GetInstance().GetHeroDataByID(id) };
            case Monster when Tables.Row<MonsterAttrNode>(id) is { } monster:
                return new(monster.name ?? "", UnitOf(monster.model));
            case Player:
                var own = playerData.GetInstance().FindOrNewHeroDataById(Self);
                var lead = DatasManager.Instance.GetData<HeroPbData>(Self);
                var player = Label.Escape(playerData.GetInstance().selfData.playeName);
                return new(lead == null || player.Length > 0 ? player : FerrowUtil.GetLanguageConfigValue(lead.name), UnitOf(DatasManager.Instance.GetData<SkinData>(own.skinId)?.model ?? 0)) { Own = own };
            default:
                return null;
        }
    }

    /// <summary>A line as it is shown: without the name of its speaker before it, with the player's name and its colours.</summary>
    public static string Read(string? line)
    {
        line ??= "";
        line = line[(line.IndexOf('|') + 1)..];
        foreach (var (name, colour) in Colours)
            line = line.Replace(name, colour, StringComparison.Ordinal);
        return line.Replace(SelfName, Label.Escape(playerData.GetInstance().selfData.playeName), StringComparison.Ordinal);
    }

    private static string UnitOf(long model) => Tables.Row<ModelNode>(model)?.respath ?? "";
}
