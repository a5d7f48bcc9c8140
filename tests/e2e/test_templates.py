"""The standard templates, and picking and saving templates with real input."""
import re

from rdkit import Chem

from namer import SUITE, read_back
from remote import MOLFILE, WINDOW, connect

# It reads no cis or trans on a ring system, and prefers the 7H purines.
NOT_FOR_OPSIN = {"cis-decalin": "C1CC[C@H]2CCCC[C@H]2C1", "trans-decalin": "C1CC[C@H]2CCCC[C@@H]2C1",
                 "adenine": "Nc1ncnc2[nH]cnc12", "guanine": "Nc1nc2[nH]cnc2c(=O)[nH]1"}


def test_each_standard_template_is_what_its_caption_says(editor, tmp_path):
    window, file = connect().GetWindow(WINDOW), tmp_path / "template.mol"
    drawn = []
    for template in re.findall(r",(.*?),", (SUITE / "template.cfg").read_text()):
        document = window.OpenDocument("", str(SUITE / template), 0)
        for picture in (document.Pages(page).get_Picture() for page in range(document.get_PagesCount())):
            for index in range(0, picture.get_ObjectsCount(), 2):
                picture.Objects(index).FileExport(str(file), MOLFILE, False)
                caption = re.sub(r"(?<=[\d-])([ab])-|^([ab])-", lambda greek: {"a": "alpha-", "b": "beta-"}[greek[0][0]],
                                 picture.Objects(index + 1).GetPlain())
                drawn.append((caption, Chem.MolToSmiles(Chem.MolFromMolFile(str(file)))))

    assert len(drawn) > 100
    expected = [NOT_FOR_OPSIN.get(caption, read) for (caption, _), read in zip(drawn, read_back([caption for caption, _ in drawn]))]
    assert [pair for pair, smiles in zip(drawn, expected) if pair[1] != smiles] == []
